#include "game/ui/stage/UISkillCutIns.h"

#include <algorithm>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/content/ObjectPool.h"
#include "game/foundation/RunOnce.h"
#include "game/media/EffectManager.h"
#include "game/media/SoundManager.h"
#include "game/stage/skills/SkillEffects.h"
#include "game/tables/ItemTables.h"
#include "game/tables/TextTables.h"
#include "game/windows/UIUtils.h"

namespace game {
namespace {

const engine::DescribedClasses<UISkillEventBase, UISkillCastingWindow, UISkillDirectingWindow,
                               UISkillTargetingWindow>
    kClasses;

engine::SceneObject* CreateHidden(int directingIndex) {
    engine::SceneObject* effect = EffectManager::Instance()->CreateSkillEffectPrefab(directingIndex);
    if (effect) effect->SetActive(false);
    return effect;
}

void SetHeight(const engine::SceneObject& effect, std::string_view child, float y) {
    engine::SceneObject* bar = effect.FindChild(child);
    if (bar) bar->SetLocalPosition({bar->LocalPosition().x, y, bar->LocalPosition().z});
}

}  // namespace

// --- All scenes

bool UISkillEventBase::TakeTable(int index) {
    mTable = GameTableManager::GetNullableData<SkillDirectingTable>(index);
    if (!mTable) return false;
    ClearEffectList();
    if (mTable->backgroundIndex > 0) mBackgoundEffect = CreateHidden(mTable->backgroundIndex);
    return true;
}

engine::SceneObject* UISkillEventBase::CreateSkillPrefab() {
    engine::SceneObject* effect = mTable->index > 0 ? CreateHidden(mTable->index) : nullptr;
    if (effect) mEffecttList.emplace_back(effect);
    return effect;
}

void UISkillEventBase::ClearEffectList() {
    for (const auto& effect : std::exchange(mEffecttList, {})) ReturnOrDestroy(effect.Get());
    ReturnOrDestroy(std::exchange(mBackgoundEffect, nullptr).Get());
}

void UISkillEventBase::OnDisabled() {
    ClearEffectList();
    UIBaseWindow::OnDisabled();
}

void UISkillEventBase::Play() {
    if (!mEffecttList.empty()) {
        StartRoutine(Run());
        return;
    }
    NextCallBack();
    CloseCallBack();
}

engine::Routine UISkillEventBase::Run() {
    const Row<SkillDirectingTable> table = mTable;
    OnBegin();
    Show(mBackgoundEffect, true);
    for (std::size_t i = 0; i < mEffecttList.size(); ++i) {
        if (i > 0 && table->intervalTime > 0) co_await engine::Seconds(table->intervalTime);
        if (mEffecttList[i]) mEffecttList[i]->SetActive(true);
    }
    if (table->nextActionTime > 0) co_await engine::Seconds(table->nextActionTime);
    NextCallBack();
    if (table->closeTime > 0) co_await engine::Seconds(table->closeTime);
    CloseCallBack();
}

void UISkillEventBase::NextCallBack() {
    RunOnce(mNextActionCallBack);
}

void UISkillEventBase::CloseCallBack() {
    ClearEffectList();
    Close();
}

// --- Casting

void UISkillCastingWindow::CreateCastingSkill(const ItemTable& table, int index) {
    ClearEffectList();
    mSkillIcon->SetSprite(table.icon);
    mKeyworadLabel->text = GameTableManager::GetText(table.desc);
    if (TakeTable(index)) CreateSkillPrefab();
    FocusEffectShow();
}

void UISkillCastingWindow::FocusEffectShow() {
    mFocusEffectObject = EffectManager::Instance()->GetPoolOrInstanceObject(mEffectIndex, &Object());
    if (!mFocusEffectObject) return;
    mFocusEffectObject->SetLocalScale(engine::Vector3{1, 1, 1} * mBaseScale);
    const float stretch = UIUtils::GetScreenSizeStretchRatio().y;
    if (stretch <= 1) return;
    SetHeight(*mFocusEffectObject, "vertical_Set_Up", stretch * mBaseY);
    SetHeight(*mFocusEffectObject, "vertical_Set_Down", -stretch * mBaseY);
}

void UISkillCastingWindow::ClearEffectList() {
    ReturnOrDestroy(std::exchange(mFocusEffectObject, nullptr).Get());
    UISkillEventBase::ClearEffectList();
}

// --- Directing

void UISkillDirectingWindow::SetSkillTabel(int index, const std::vector<engine::Vector3>& posList) {
    if (!TakeTable(index)) return;
    for (std::size_t i = 0; i < std::max<std::size_t>(1, posList.size()); ++i) {
        engine::SceneObject* effect = CreateSkillPrefab();
        if (!effect || effect->GetComponent<DirectingEffect>()) continue;
        mEffecttList.pop_back();
        ReturnOrDestroy(effect);
    }
    SetMoveObject(posList);
}

void UISkillDirectingWindow::SetMoveObject(const std::vector<engine::Vector3>& posList) {
    for (std::size_t i = 0; i < std::min(posList.size(), mEffecttList.size()); ++i) {
        mEffecttList[i]->GetComponent<DirectingEffect>()->SetPosition(posList[i]);
    }
}

void UISkillDirectingWindow::EffectLabelChange(std::string_view text) {
    for (const auto& effect : mEffecttList) effect->GetComponent<DirectingEffect>()->SetLabelChange(text);
}

// --- Targeting

void UISkillTargetingWindow::SetSkillTabel(int index, int sound,
                                           const std::vector<engine::Vector3>& posList) {
    mSound = sound;
    if (posList.empty() || !TakeTable(index)) return;
    for (const engine::Vector3& position : posList) {
        if (engine::SceneObject* effect = CreateSkillPrefab()) effect->SetPosition(position);
    }
}

void UISkillTargetingWindow::OnBegin() {
    if (mSound > 0) SoundManager::Instance()->PlaySound(mSound);
}

}  // namespace game
