#pragma once

#include "engine/core/Component.h"

// Opens the windows of attendance, battle pass, collections and avatars, for a player who has come some way.
class BookGallery final : public engine::Component {
  public:
    DESCRIBE(BookGallery, engine::Component)
    DESCRIBE_METHODS(OnClickStamps, OnClickPass, OnClickPassBought, OnClickShelves, OnClickPicture,
                     OnClickAllShelves, OnClickNoPieces, OnClickAvatarDraw)

    void OnClickStamps();
    void OnClickPass();
    void OnClickPassBought();
    void OnClickShelves();
    void OnClickPicture();
    void OnClickAllShelves();
    void OnClickNoPieces();
    void OnClickAvatarDraw();

  protected:
    void OnCreated() override;
};
