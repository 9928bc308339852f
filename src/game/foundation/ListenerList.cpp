#include "game/foundation/ListenerList.h"

#include <algorithm>

namespace game {

void ListenerList::Destroy() {
    listenerArray.clear();
    iteratorArray = nullptr;
}

void ListenerList::AddListener(IListener* listener) {
    if (Contains(listener)) return;
    listenerArray.push_back(listener);
    iteratorArray = nullptr;
}

void ListenerList::AddListenerToFront(IListener* listener) {
    if (Contains(listener)) return;
    listenerArray.insert(listenerArray.begin(), listener);
    iteratorArray = nullptr;
}

void ListenerList::RemoveListener(IListener* listener) {
    std::erase(listenerArray, listener);
    iteratorArray = nullptr;
}

ListenerList::Snapshot ListenerList::GetElementArray() {
    if (!iteratorArray) iteratorArray = std::make_shared<const std::vector<IListener*>>(listenerArray);
    return iteratorArray;
}

bool ListenerList::Contains(IListener* listener) const {
    return std::find(listenerArray.begin(), listenerArray.end(), listener) != listenerArray.end();
}

}  // namespace game
