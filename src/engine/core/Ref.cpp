#include "engine/core/Ref.h"

#include <memory>
#include <vector>

namespace engine {
namespace {

constexpr int kBlockSize = 1024;

struct LifeStore {
    std::vector<std::unique_ptr<Life[]>> blocks;
    std::vector<Life*> free;
};

// Never destroyed: a reference kept in a static object may be read until the process ends.
LifeStore& Store() {
    static auto* store = new LifeStore;
    return *store;
}

}  // namespace

Life* Life::Take() {
    LifeStore& store = Store();
    if (store.free.empty()) {
        Life* block = store.blocks.emplace_back(std::make_unique<Life[]>(kBlockSize)).get();
        for (int i = kBlockSize; i-- > 0;) store.free.push_back(block + i);
    }
    Life* life = store.free.back();
    store.free.pop_back();
    life->number += life->number & 1;
    return life;
}

void Life::GiveBack(Life* life) {
    life->EndAll();
    Store().free.push_back(life);
}

}  // namespace engine
