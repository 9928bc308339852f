#pragma once

#include <cstddef>
#include <string>

#include "engine/widgets/Label.h"
#include "engine/widgets/TextureWidget.h"
#include "game/tables/TutorialTables.h"

namespace game {

// A page of the help: a sentence, and above it pictures in turn or a film. Its owner calls ShowNext to
// change the picture. A film with the pictures' name takes their place: "line.mp4" replaces
// "pages/line-1.jpg" and those that follow.
class UITutorialPage final : public engine::Component {
  public:
    static constexpr float kPictureSeconds = 1;

    engine::Ref<engine::TextureWidget> mTexturex;
    engine::Ref<engine::Label> mDesc;
    DESCRIBE(UITutorialPage, engine::Component, mTexturex, mDesc)

    void Start(Row<TutorialPageTable> table);
    void ShowNext();
    bool HasMore() const { return mTable && mTable->fileName.size() > 1; }
    bool IsVideo() const { return mTable && mTable->type == 1; }
    void Clear();  // removes the picture and ends the film

  protected:
    void OnUpdate() override;
    void OnDisabled() override { Clear(); }

  private:
    void PlayVideo(const std::string& file);
    bool IsFilmShown() const;

    Row<TutorialPageTable> mTable;
    std::size_t mNext = 0;
    engine::TextureRef mSkillVideo;  // the film, while one runs
};

}  // namespace game
