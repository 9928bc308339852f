#pragma once

#include <vector>

#include "engine/widgets/Label.h"
#include "engine/widgets/TextureWidget.h"
#include "engine/widgets/Toggle.h"
#include "game/net/WebManager.h"
#include "game/net/records/FriendRecords.h"
#include "game/ui/goods/UIAvatar.h"

namespace game {

class UIWindowFriend;

// A player in the lists of the friends' window. What its buttons ask the server for changes the lists first;
// the window shows them anew then.
class UIScrollItemFriendBase : public engine::Component {
  public:
    engine::Ref<UIAvatar> mThumbNail;
    engine::Ref<engine::TextureWidget> mPicture;            // over it, of a friend from elsewhere
    engine::Ref<engine::Label> mLabelUserName, mLabelTime;  // the second also says how far he is
    engine::OptionalRef<engine::SceneObject> mObjNew;
    DESCRIBE(UIScrollItemFriendBase, engine::Component, mThumbNail, mPicture, mLabelUserName, mLabelTime,
             mObjNew)

    virtual void SetInfo(const FriendData& known);
    std::int64_t FriendKey() const { return mFriendData.friendKey; }

  protected:
    UIWindowFriend& Parent() const;

    FriendData mFriendData;

  private:
    void ShowPicture();
};

// A friend: a heart can be sent to him, and his be taken.
class UIScrollItemFriendHeart final : public UIScrollItemFriendBase {
  public:
    engine::Ref<engine::SceneObject> mHeartSend, mHeartDisable;  // one of them is shown
    engine::Ref<engine::SceneObject> mHeartClaim;
    DESCRIBE(UIScrollItemFriendHeart, UIScrollItemFriendBase, mHeartSend, mHeartDisable, mHeartClaim)
    DESCRIBE_METHODS(OnSendClick, OnSendDisable, OnClaimClick)

    void SetInfo(const FriendData& known) override;
    void OnSendClick();
    void OnSendDisable();
    void OnClaimClick();
};

// A friend who may be removed.
class UIScrollItemFriendDelete final : public UIScrollItemFriendBase {
  public:
    engine::Ref<engine::Toggle> mFriendCheck;
    DESCRIBE(UIScrollItemFriendDelete, UIScrollItemFriendBase, mFriendCheck)
    DESCRIBE_METHODS(OnDeleteClick)

    void SetInfo(const FriendData& known) override;
    void OnDeleteClick();
};

// Somebody who wants to be a friend, until his request expires.
class UIScrollItemFriendInvited final : public UIScrollItemFriendBase {
  public:
    engine::Ref<engine::SceneObject> mDisableApprove;  // there is no room for him
    DESCRIBE(UIScrollItemFriendInvited, UIScrollItemFriendBase, mDisableApprove)
    DESCRIBE_METHODS(OnAcceptClick, OnRefuseClick)

    void SetInfo(const FriendData& known) override;
    void OnAcceptClick();
    void OnRefuseClick();

  protected:
    void OnUpdate() override;

  private:
    void Answer(bool isApprove, WebManager::OnAnswer onAnswer);

    std::int64_t mTimeLeft = 0;           // of the request; 0 or less: it had expired when it came
    engine::Nanoseconds mShownSince = 0;  // in this place
};

// Somebody who could be asked: a player, or a friend from elsewhere, who has no key here.
class UIScrollItemFriendRequest final : public UIScrollItemFriendBase {
  public:
    engine::Ref<engine::SceneObject> mRequest, mDisableRequest;  // one of them is shown
    engine::Ref<engine::Label> mDisableText;                     // he has been asked, or there is no room
    DESCRIBE(UIScrollItemFriendRequest, UIScrollItemFriendBase, mRequest, mDisableRequest, mDisableText)
    DESCRIBE_METHODS(OnRequestClick)

    void SetInfo(const FriendData& known) override;
    void OnRequestClick();
};

}  // namespace game
