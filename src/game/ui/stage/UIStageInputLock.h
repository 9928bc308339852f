#pragma once

#include <vector>

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "game/stage/skills/SkillWindows.h"
#include "game/tables/SkillTables.h"
#include "game/windows/UIBasePopup.h"

namespace game {

// Opens while the player picks the target of a skill: says what the skill does, marks what it would hit, and
// lets it be used or cancelled. The picking itself is the skill's (SkillCastingInput).
class UIStageInputLock final : public UIBasePopup, public ISkillInputWindow {
  public:
    engine::Ref<engine::SpriteWidget> mIcon;
    engine::Ref<engine::Label> mNameLabel, mDescriptionLabels;
    engine::Ref<engine::Button> mUseButton;
    engine::Ref<engine::Label> mUseLabel;
    engine::Ref<engine::Widget> mClickExplain;  // stands beside the picked block
    engine::Ref<engine::SceneObject> mHelpers;  // a child for each item's helper, named after the item's id
    int mExploadPreviewIndex = 119775;          // effect on blocks that would be hit
    int mSelectExploadPreviewIndex = 119774;    // the same for blocks that the player picked
    int mSelectPreviewIndex = 119776;           // effect where the player touched
    DESCRIBE(UIStageInputLock, UIBasePopup, mIcon, mNameLabel, mDescriptionLabels, mUseButton, mUseLabel,
             mClickExplain, mHelpers, mExploadPreviewIndex, mSelectExploadPreviewIndex, mSelectPreviewIndex)
    DESCRIBE_METHODS(OnUse, OnCancel)

    void SetData(const SkillWappingTable& table) override;
    void SetExplain(int itemIndex);
    void SetInputMaxCount(int maxCount) override;
    void SetSkilUseCallBack(engine::Callback callback) override { mUseCallback = std::move(callback); }
    void SetSkilCancelCallback(engine::Callback callback) override { mCancelCallback = std::move(callback); }
    void SelectPreview(const std::vector<Tile*>& previewExplosions) override;

    void OnUse();
    void OnCancel();
    void OnClose() override;
    bool OnKeyEscapeExcute() override;

  protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

  private:
    void RefreshUseButton();
    void AddPreview(int effect, engine::Vector3 position, float size);
    void RemovePreviews();
    void PlaceHint(engine::Vector3 position, float size);
    engine::Routine CloseInNextFrame();

    engine::RoutineHandle mClosePopupRoutine;
    std::vector<engine::Ref<engine::SceneObject>> mPreviewEffect;
    engine::Callback mCancelCallback, mUseCallback;  // one of them runs, once
    int mInputCount = 0;
};

}  // namespace game
