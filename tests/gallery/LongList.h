#pragma once

#include "game/windows/UIBasePopup.h"
#include "game/windows/widgets/UIListView.h"

// A thousand friends in a dozen rows.
class LongList final : public game::UIBasePopup {
  public:
    engine::Ref<game::UIListView> mList;
    DESCRIBE(LongList, game::UIBasePopup, mList)

  protected:
    void OnFirstFrame() override;
};
