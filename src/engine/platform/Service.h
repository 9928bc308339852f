#pragma once

namespace engine {

// The base of a service's interface. Whoever makes a back end owns it; while it lives, `Get` reaches it from
// everywhere. One made later stands in front of the earlier one until it goes again.
//
//     class Files : public Service<Files> { … };      MemoryFiles files;  Files::Get().Load("a.txt");
template <class Interface>
class Service {
  public:
    Service(const Service&) = delete;
    Service& operator=(const Service&) = delete;

    static Interface& Get() { return *static_cast<Interface*>(sCurrent); }
    static bool Exists() { return sCurrent != nullptr; }

  protected:
    Service() : mPrevious(sCurrent) { sCurrent = this; }
    ~Service() { sCurrent = mPrevious; }

  private:
    static inline Service* sCurrent = nullptr;
    Service* mPrevious;
};

}  // namespace engine
