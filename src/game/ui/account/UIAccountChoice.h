#pragma once

#include "game/ui/account/UIAccountCard.h"
#include "game/ui/account/UIAccountPopup.h"

namespace game {

// Two accounts side by side: in which one does he play on?
class UIAccountChoice : public UIAccountPopup {
  public:
    engine::Ref<UIAccountCard> mCurrent, mServer;
    DESCRIBE(UIAccountChoice, UIBasePopup, mCurrent, mServer)
    DESCRIBE_METHODS(OnCurrentClick, OnServerClick)

    virtual void OnCurrentClick() = 0;
    virtual void OnServerClick() { Load(); }

  protected:
    void Load();  // the one on the server

  private:
    void ShowQuestion() override;
};

// He has an account elsewhere already, and signed in with another one.
class UIAccountLoadChangePopup final : public UIAccountChoice {
  public:
    DESCRIBE(UIAccountLoadChangePopup, UIAccountChoice)
    void OnCurrentClick() override { Answer(AuthErrorCode::CANCELED); }
};

// So far only this phone knows him: he could lose what he has here, and must be sure.
class UIAccountLoadChoicePopup final : public UIAccountChoice {
  public:
    DESCRIBE(UIAccountLoadChoicePopup, UIAccountChoice)
    void OnCurrentClick() override { Answer(AuthErrorCode::SUCCESS); }
    void OnServerClick() override;
};

}  // namespace game
