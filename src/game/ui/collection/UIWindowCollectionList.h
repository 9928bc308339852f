#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/SpriteWidget.h"
#include "game/tables/CollectionTables.h"
#include "game/windows/UIBasePopup.h"
#include "game/windows/widgets/UIListView.h"

namespace game {

// A shelf, and how full it is.
class UIScrollItemCollectGroupSimple final : public engine::Component {
  public:
    engine::Ref<engine::SceneObject> mSelected;  // shown if the lobby shows this shelf
    engine::Ref<engine::SceneObject> mReward;    // shown if its reward can be taken
    engine::Ref<engine::SpriteWidget> mPicture;
    engine::Ref<engine::Label> mName, mCount;
    engine::Ref<engine::ProgressBar> mProgress;
    DESCRIBE(UIScrollItemCollectGroupSimple, engine::Component, mSelected, mReward, mPicture, mName, mCount,
             mProgress)
    DESCRIBE_METHODS(OnClick)

    void SetInfo(const CollectGroupTable& group, engine::Function<void(int group)> onChoose);
    void OnClick() { mOnChoose(mGroup); }

  private:
    int mGroup = 0;
    engine::Function<void(int group)> mOnChoose;
};

// All shelves that are open; choosing one turns the book to it.
class UIWindowCollectionList final : public UIBasePopup {
  public:
    engine::Ref<UIListView> mList;
    DESCRIBE(UIWindowCollectionList, UIBasePopup, mList)

    void SetInfo(Info data) override;

  private:
    void ShowShelves();
    void Choose(int group);
};

}  // namespace game
