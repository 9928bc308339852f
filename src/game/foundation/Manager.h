#pragma once

#include "game/foundation/ListenerList.h"
#include "game/foundation/Singleton.h"

namespace game {

// What the application may tell a manager.
class IManager {
  public:
    virtual ~IManager() = default;
    virtual void OnUpdate() = 0;
    virtual void OnGui() = 0;
    virtual void OnSceneLoaded() = 0;
    virtual void OnSceneLoadedAdditively() = 0;
    virtual void OnSceneUnloaded() = 0;
    virtual void OnApplicationPaused() = 0;
    virtual void OnApplicationResumed() = 0;
    virtual void OnApplicationQuit() = 0;
    virtual void OnDestroyed() = 0;
};

// A plain manager that overrides only the hooks it needs. It keeps no listeners.
template <class T>
class Manager : public Singleton<T>, public IManager {
  public:
    void OnUpdate() override {}
    void OnGui() override {}
    void OnSceneLoaded() override {}
    void OnSceneLoadedAdditively() override {}
    void OnSceneUnloaded() override {}
    void OnApplicationPaused() override {}
    void OnApplicationResumed() override {}
    void OnApplicationQuit() override {}
    void OnDestroyed() override {}

    void AddListener(IListener*) {}
    void AddListenerToFront(IListener*) {}
    void RemoveListener(IListener*) {}
    void RemoveAllListeners() {}
    bool ExistListener(IListener*) const { return false; }
};

}  // namespace game
