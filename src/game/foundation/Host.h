#pragma once

namespace game {

// The base of what a room tells or asks of the rooms above it. They answer by setting one that overrides the
// questions they know; until then, and once that one is gone, the interface's own answers hold.
//
//     class BoardHost : public Host<BoardHost> { … };      BoardHost::Get().AddThreeMatchCount(1);
template <class Interface>
class Host {
  public:
    static Interface& Get() {
        static Interface nobody;
        return sCurrent ? *sCurrent : nobody;
    }
    static void Set(Interface* host) { sCurrent = host; }  // none: nobody answers

  protected:
    ~Host() {
        if (sCurrent == this) sCurrent = nullptr;
    }

  private:
    static inline Interface* sCurrent = nullptr;
};

}  // namespace game
