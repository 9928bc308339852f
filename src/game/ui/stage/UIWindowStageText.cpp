#include "game/ui/stage/UIWindowStageText.h"

#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/SceneObject.h"
#include "game/content/SceneObjectFactory.h"
#include "game/flow/UIEvent.h"
#include "game/foundation/RunOnce.h"

namespace game {
namespace {

const engine::DescribedClasses<UIWindowStageText, UIStageTextItem> kClasses;

constexpr int kCreateCount = 5;

}  // namespace

void UIStageTextItem::SetText(StageTextType type, std::string text, engine::Color color, Finish finish) {
    mType = type;
    mAniEnd = std::move(finish);
    Object().SetActive(true);
    mTextLabel->text = std::move(text);
    mTextLabel->color = {color.r, color.g, color.b, mTextLabel->color.a};
    Invoke<&UIStageTextItem::End>(mLife);
}

void UIStageTextItem::End() {
    Object().SetActive(false);
    RunOnce(mAniEnd, *this, mType);
}

void UIWindowStageText::SetInfo(Info data) {
    for (const StageTextType type : {StageTextType::Destory, StageTextType::Score}) {
        const Pool& pool = PoolOf(type);
        for (int i = pool.GetAvailableCount() + pool.GetUsedCount(); i < kCreateCount; ++i) AddItem(type);
    }
    UIBaseWindow::SetInfo(std::move(data));
}

void UIWindowStageText::OnCreated() {
    UIBaseWindow::OnCreated();
    Listen<EventStageText, &UIWindowStageText::ShowStageText>();
}

void UIWindowStageText::AddItem(StageTextType type) {
    const bool isScore = type == StageTextType::Score;
    engine::SceneObject* copy = SceneObjectFactory::CreateObejct(
        (isScore ? mScoreObject : mDestoryObject).Get(), (isScore ? mScoreParent : mDestoryParent).Get());
    copy->SetActive(false);
    if (auto* item = copy->GetComponent<UIStageTextItem>()) PoolOf(type).Add(item);
}

void UIWindowStageText::ShowStageText(const StageTextData& data) {
    Pool& pool = PoolOf(data.mTextType);
    if (pool.GetAvailableCount() == 0) AddItem(data.mTextType);
    const engine::Ref<UIStageTextItem> item = pool.Use();
    if (!item) return;
    item->Object().SetPosition(data.mPos);
    item->SetText(data.mTextType, data.mText, data.mColor,
                  [this](UIStageTextItem& ended, StageTextType type) { PoolOf(type).Collect(&ended); });
}

}  // namespace game
