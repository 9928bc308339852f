#pragma once

#include <string_view>
#include <utility>

#include "game/flow/UIEvents.h"
#include "game/foundation/Singleton.h"

namespace game {

// The bus on which the game tells its windows what has changed. An event is a class of its own (UIEvents.h),
// which says what it carries; raising one that nobody listens to is harmless.
//
//     UIEvent::AddEvent<EventGoodsChange, &UIWindowTopWidget::Refresh>(*this);
//     UIEvent::Invoke<EventGoodsChange>();
class UIEvent final : public Singleton<UIEvent> {
  public:
    template <class T, auto Method, class Listener>
    static void AddEvent(Listener& listener) {
        GetUIEvent<T>().template AddListener<Method>(listener);
    }
    template <class T, auto Method, class Listener>
    static void RemoveEvent(Listener& listener) {
        if (T* event = Find<T>()) event->template RemoveListener<Method>(listener);
    }
    template <class T, class... Payload>
    static void Invoke(Payload&&... payload) {
        if (T* event = Find<T>()) event->Raise(std::forward<Payload>(payload)...);
    }
    template <class T>
    static T& GetUIEvent() {  // made on first use
        return Instance().mEvents.Get<T>();
    }

    static void SendSkillCancel();
    static void SendExpression(ExpressionAni expression);
    static void SendStageScore(int score, engine::Vector3 position, std::string_view color);
    static void SendStageDstory(int count,
                                engine::Vector3 position);  // an obstacle took several hits at once

    // The lobby's badges: setting one raises its event when it changes.
    static bool QuestBadge() { return Instance().mQuestBadge; }
    static void SetQuestBadge(bool shown) { SetBadge<EventQuestBadge>(&UIEvent::mQuestBadge, shown); }
    static bool ShopFreeCharactersBadge() { return Instance().mFreeCharacters; }
    static void SetShopFreeCharactersBadge(bool shown) {
        SetBadge<FreeItemCharacterBadge>(&UIEvent::mFreeCharacters, shown);
    }
    static bool ShopFreeGoldBadge() { return Instance().mFreeGold; }
    static void SetShopFreeGoldBadge(bool shown) { SetBadge<FreeItemGoldBadge>(&UIEvent::mFreeGold, shown); }
    static bool ShopFreePackageBadge() { return Instance().mFreePackage; }
    static void SetShopFreePackageBadge(bool shown) {
        SetBadge<FreeItemPackageBadge>(&UIEvent::mFreePackage, shown);
    }
    static bool ShopFreeHeartBadge() { return Instance().mFreeHeart; }
    static void SetShopFreeHeartBadge(bool shown) {
        SetBadge<FreeItemHartBadge>(&UIEvent::mFreeHeart, shown);
    }

  private:
    template <class T>
    static T* Find() {
        return IsInstance() ? Instance().mEvents.Find<T>() : nullptr;
    }
    template <class T>
    static void SetBadge(bool UIEvent::*badge, bool shown) {
        if (std::exchange(Instance().*badge, shown) != shown) Invoke<T>();
    }

    Events mEvents;
    bool mQuestBadge = false;
    bool mFreeCharacters = false;
    bool mFreeGold = false;
    bool mFreePackage = false;
    bool mFreeHeart = false;
};

}  // namespace game
