#pragma once

#include <algorithm>
#include <cstddef>
#include <vector>

#include "engine/core/Math.h"

namespace game {

class Level;

// What a board tells those who listen, in the order in which they came. They may come and go while it is
// being told: who left hears no more of it, who came hears the next one.
//
//     board.GetEvent<LevelRearrangePostEvent>()->AddListener<&ColorChangeBlock::OnLevelPostRearranged>(*this);
template <class... Arguments>
class BoardEvent {
  public:
    template <auto Method, class Listener>
    void AddListener(Listener& listener) {
        mListeners.push_back({&listener, &CallMethod<Method, Listener>});
    }
    template <auto Method, class Listener>
    void RemoveListener(Listener& listener) {
        const Entry entry{&listener, &CallMethod<Method, Listener>};
        if (const auto found = std::find(mListeners.begin(), mListeners.end(), entry);
            found != mListeners.end()) {
            *found = {};
        }
    }
    void RemoveAllListeners() { std::fill(mListeners.begin(), mListeners.end(), Entry{}); }

    void Raise(Arguments... arguments) {
        if (mListeners.empty()) return;
        ++mDepth;
        const std::size_t count = mListeners.size();
        for (std::size_t i = 0; i < count; ++i) {
            if (const Entry entry = mListeners[i]; IsTaken(entry)) entry.call(entry.listener, arguments...);
        }
        if (--mDepth == 0) std::erase(mListeners, Entry{});
    }

  private:
    struct Entry {
        void* listener = nullptr;
        void (*call)(void* listener, Arguments...) = nullptr;
        bool operator==(const Entry&) const = default;
    };
    static bool IsTaken(const Entry& entry) { return entry.call != nullptr; }

    template <auto Method, class Listener>
    static void CallMethod(void* listener, Arguments... arguments) {
        (static_cast<Listener*>(listener)->*Method)(arguments...);
    }

    std::vector<Entry> mListeners;
    int mDepth = 0;
};

struct LevelLoadedEvent : BoardEvent<Level&> {};
struct LevelLayerLoadedEvent : BoardEvent<Level&> {};  // before the spawners are made

// The board begins to move, and has come to rest; whether it follows a move of the player.
struct LevelRearrangeStartEvent : BoardEvent<bool> {};
struct LevelRearrangeEndEvent : BoardEvent<bool> {};
struct LevelRearrangePostEvent : BoardEvent<bool> {};  // only while the game goes on: what acts once a turn

struct BoardPhaseStarted : BoardEvent<int> {};  // phase, from 1
struct BoardPhaseEnd : BoardEvent<> {};

struct TrainRailItemCollect : BoardEvent<int> {};  // which item block
struct TrainRailBlockSpawn : BoardEvent<> {};
struct GeneratorSpawn : BoardEvent<int, int> {};  // block id, cell index

struct CameraShakeEventData {
    int numOfShakes = 0;
    float distance = 0;
    float speed = 0;
    engine::Vector3 shakeAmount;
};
struct CameraShakeEvent : BoardEvent<const CameraShakeEventData&> {};  // PuzzleCamera shakes by its own table

}  // namespace game
