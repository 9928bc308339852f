#pragma once

#include <memory>

#include "engine/core/Runtime.h"

namespace game {

// The base of the plain managers: one object of each class, made on first use. It goes when the engine
// closes, after all scene objects.
//
//     class QuestManager : public Singleton<QuestManager> { … };      QuestManager::Instance().…
template <class T>
class Singleton {
  public:
    static T& Instance() {
        if (!sInstance) {
            sInstance = std::make_unique<T>();
            if (engine::Runtime::Exists()) engine::Runtime::Get().AtEnd([] { sInstance.reset(); });
        }
        return *sInstance;
    }
    static bool IsInstance() { return sInstance != nullptr; }  // never makes it

    Singleton(const Singleton&) = delete;
    Singleton& operator=(const Singleton&) = delete;

  protected:
    Singleton() = default;
    ~Singleton() = default;

  private:
    static inline std::unique_ptr<T> sInstance;
};

}  // namespace game
