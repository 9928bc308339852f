#pragma once

#include <vector>

#include "game/net/WebManager.h"
#include "game/ui/friends/UIFriendPages.h"
#include "game/windows/UIWindowCache.h"
#include "game/windows/widgets/Tab.h"

namespace game {

class FriendManager;

enum class FriendTab { List, Invitation, Add, Management };

// The player's friends. It opens with the lists that are there, and has them renewed; its pages show what
// FriendManager knows and ask the server for changes.
class UIWindowFriend final : public UIWindowCache {
  public:
    std::vector<engine::Ref<Tab>> mFriendTab;                 // of the first three pages
    std::vector<engine::Ref<engine::SceneObject>> mTabBadge;  // of the first two
    std::vector<engine::Ref<UIFriendPage>> mPages;            // a FriendTab each
    DESCRIBE(UIWindowFriend, UIWindowCache, mFriendTab, mTabBadge, mPages)
    DESCRIBE_METHODS(OnChangeTabClick, OnManagementClick, OnAddListClick, OnClose)

    static constexpr int kHeartSentSound = 127;

    void SetInfo(Info data) override;
    void OnChangeTabClick();
    void OnManagementClick() { OnTabClick(FriendTab::Management); }
    void OnAddListClick();
    void OnClose();  // removing friends leads back to their list first
    bool OnKeyEscapeExcute() override;
    bool IsKeyEscapeExcute() const override { return true; }
    bool HasBanner() const override { return true; }

    void RequestFacebookFriends();  // whom he knows from elsewhere, if he has signed in there
    void Synchronization();         // the lists come anew from the server
    void ShowLists();               // as they are now, from the top
    void RefreshRows();             // the same where one is

    // --- What follows an answer, while the window is open. If the server refuses, it says why, and the lists
    // come anew. A friend or a request that was gone already needs no word, unless there is a text for it.
    WebManager::OnAnswer Then(void (UIWindowFriend::*show)(), int textOfGone = 0);
    // He is in the list no more if he can't become a friend.
    WebManager::OnAnswer OnceAsked(std::int64_t friendKey, std::int64_t facebookId = 0);
    WebManager::OnAnswer OnceAccepted(std::int64_t friendKey);
    static WebManager::OnAnswer Heard(int sound, WebManager::OnAnswer onAnswer);  // unless it was refused
    bool CheckCantRequestAndPopup(std::int64_t friendKey);  // the same, known without the server

  protected:
    void OnEnabled() override;
    void OnDisabled() override;

  private:
    void OnDayChange();  // hearts can be sent again
    void OnTabClick(FriendTab tab);
    void OpenPage(FriendTab tab);
    void ClearNew();
    void ShowBadges();
    void SynchronizeOnceOnTop();  // when he has read what was said to him
    engine::Routine WaitForPlayer();
    void Refuse(int code, void (FriendManager::*remove)(std::int64_t), std::int64_t friendKey);
    UIFriendPage& Page() const { return *mPages[static_cast<std::size_t>(mTab)]; }

    FriendTab mTab = FriendTab::List;
    bool mIsRecvAllInfo = false;  // what was asked for last has come
    engine::RoutineHandle mWaiting;
};

}  // namespace game
