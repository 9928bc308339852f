#pragma once

#include "engine/widgets/Label.h"
#include "game/tables/ResourceTables.h"
#include "game/windows/widgets/UISpriteGray.h"

namespace game {

// An avatar among those to choose from.
class UIScrollItemCharacter final : public engine::Component {
  public:
    engine::Ref<engine::Widget> mRootWidget;
    engine::Ref<UISpriteGray> mSpriteCharacter;
    engine::Ref<engine::Label> mName;
    engine::Ref<engine::SceneObject> mSelected, mNotHave, mNew;
    DESCRIBE(UIScrollItemCharacter, engine::Component, mRootWidget, mSpriteCharacter, mName, mSelected,
             mNotHave, mNew)

    void SetUI(Row<AvatarTable> character, bool isNew);
    const Row<AvatarTable>& Character() const { return mCharacter; }

  private:
    Row<AvatarTable> mCharacter;
};

}  // namespace game
