#pragma once

#include "game/windows/UIBasePopup.h"
#include "game/windows/widgets/UIListView.h"

// A list of a thousand friends, for which a dozen rows are used again and again.
class LongList final : public game::UIBasePopup {
  public:
    engine::Ref<game::UIListView> mList;
    DESCRIBE(LongList, game::UIBasePopup, mList)

  protected:
    void OnFirstFrame() override;
};
