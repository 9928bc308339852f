#pragma once

namespace engine {

// The base of classes that have one instance. The code that creates it owns it; while it lives, `Get` reaches
// it from everywhere. A later instance hides the earlier one for as long as it lives.
//
//     class Files : public Service<Files> { … };      MemoryFiles files;  Files::Get().Load("a.txt");
template <class T>
class Service {
  public:
    Service(const Service&) = delete;
    Service& operator=(const Service&) = delete;

    static T& Get() { return static_cast<T&>(*sCurrent); }
    static bool Exists() { return sCurrent != nullptr; }

  protected:
    Service() : mPrevious(sCurrent) { sCurrent = this; }
    ~Service() {  // an earlier instance may be destroyed before a later one
        Service** current = &sCurrent;
        while (*current != this) current = &(*current)->mPrevious;
        *current = mPrevious;
    }

  private:
    static inline Service* sCurrent = nullptr;
    Service* mPrevious;
};

}  // namespace engine
