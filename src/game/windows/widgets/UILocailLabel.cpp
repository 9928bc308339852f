#include "game/windows/widgets/UILocailLabel.h"

#include "engine/core/DescribeClasses.h"
#include "engine/render/Font.h"
#include "game/flow/UIEvent.h"
#include "game/tables/LocailManager.h"

namespace game {
namespace {

const engine::DescribedClasses<UILocailLabel> kClass;

}  // namespace

void UILocailLabel::OnCreated() {
    UIEvent::AddEvent<EventLangueChange, &UILocailLabel::ChangeLanguage>(*this);
    mOriginFont = style.font;
    SetFont();
}

engine::FontRef UILocailLabel::GetFont() const {
    switch (mFontType) {
        case FontType::None: return {};
        case FontType::Title: return LocailManager::Instance().GetTitleFont();
        case FontType::Description: return LocailManager::Instance().GetDecriptionFont();
        case FontType::Number: return LocailManager::Instance().GetNumberFont();
    }
    return {};
}

void UILocailLabel::SetOriginFpnt() {
    if (!style.font) return;
    mOriginFont = style.font->Name() == "none" ? engine::Font::FromSystem("Roboto") : style.font;
}

void UILocailLabel::SetFont() {
    if (engine::FontRef font = GetFont()) {
        style.font = std::move(font);
    } else {
        InitializedFont();
    }
}

}  // namespace game
