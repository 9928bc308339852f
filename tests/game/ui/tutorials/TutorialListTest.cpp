#include "engine/render/Texture.h"
#include "game/media/MovieHost.h"
#include "game/player/Stages.h"
#include "game/ui/GameWindows.h"
#include "game/ui/tutorials/UITutorialList.h"
#include "game/ui/tutorials/UITutorialPopupStory.h"

namespace game {
namespace {

struct TutorialList : GameWindows {
    TutorialList() { CachingManager::SetNormalMaxStage(); }
    UITutorialList& Open() { return *manager.OpenModalWindow<UITutorialList>(); }
    static const engine::Texture* Picture(const UITutorialPage& page) {
        return page.mTexturex->texture.get();
    }
};

TEST_F(TutorialList, EachTutorialHasItsPage) {
    for (const Row<TutorialTable>& tutorial : GameTableManager::GetStageStartLessons()) {
        CachingManager::SetFinalStage(tutorial->tutorialStart - 1);  // it is the newest now
        UITutorialList& list = Open();
        EXPECT_TRUE(Picture(*list.mPage))
            << tutorial->index << ": tutorialPage.csv needs a row with the number of its first line";
        EXPECT_FALSE(list.mPage->mDesc->text.empty()) << tutorial->index;
        list.OnClose();
        runtime.RunFor(1);
    }
}

TEST_F(TutorialList, ShowsWhatWasMetAndLocksTheRest) {
    const RowList<TutorialTable> tutorials = GameTableManager::GetStageStartLessons();
    ASSERT_GE(tutorials.size(), 3u);
    CachingManager::SetFinalStage(tutorials[1]->tutorialStart - 1);
    UITutorialList& list = Open();
    runtime.RunFor(1);
    const std::string newest = list.mPage->mDesc->text;
    ASSERT_TRUE(Tap("2"));  // still to come
    EXPECT_EQ(list.mPage->mDesc->text, newest);
    ASSERT_TRUE(Tap("1"));
    EXPECT_NE(list.mPage->mDesc->text, newest);
    EXPECT_TRUE(list.mScroll->GetItemObject(1)->GetComponent<UIScrollItemTutorial>()->mOnObject->IsActive());

    runtime.clock.SetTimeScale(0);  // as in a pause
    const engine::Texture* first = Picture(*list.mPage);
    runtime.RunFor(1.2f);
    EXPECT_NE(Picture(*list.mPage), first);
    PressBack();
    EXPECT_FALSE(Picture(*list.mPage));
}

struct Films final : MovieHost {
    Films() { Set(this); }
    ~Films() override { Set(nullptr); }
    engine::TextureRef BundlePlayVideo(std::string_view file) override {
        ++running;
        return newest = std::make_shared<engine::Texture>(first, std::string(file));
    }
    void StopVideo(const engine::TextureRef&) override { --running; }
    int running = 0;
    engine::Image first = engine::Image::Checks();
    engine::TextureRef newest;
};

TEST_F(TutorialList, AFilmTakesThePlaceOfItsPicturesOnceItRuns) {
    const RowList<TutorialTable> tutorials = GameTableManager::GetStageStartLessons();
    CachingManager::SetFinalStage(tutorials[1]->tutorialStart - 1);
    Films films;
    films.first = engine::Image::Filled(1, 1, 0);  // the film has no picture yet
    UITutorialList& list = Open();
    EXPECT_EQ(films.newest->Name(), "line.mp4");
    const engine::Texture* still = Picture(*list.mPage);
    runtime.RunFor(1.2f);
    EXPECT_NE(Picture(*list.mPage), still);  // the still pictures change as if there were no film
    EXPECT_NE(Picture(*list.mPage), films.newest.get());
    films.newest->SetPixels(engine::Image::Checks());
    for (int i = 0; i < 60; ++i) {
        runtime.RunFrame();
        ASSERT_EQ(Picture(*list.mPage), films.newest.get());
    }
    PressBack();
    EXPECT_EQ(films.running, 0);
}

TEST_F(TutorialList, APopupTurnsItsPicturesAndEndsOnce) {
    Films films;
    TutorialPageTable film;
    film.index = 9001;
    film.type = 1;
    film.fileName = {"a", "b"};
    GameTableManager::AddRows(std::span<const TutorialPageTable>(&film, 1));

    auto& object = engine::SceneObject::Create("page");
    auto& page = object.AddComponent<UITutorialPage>();
    page.mTexturex = &object.AddComponent<engine::TextureWidget>();
    auto& popup = object.AddComponent<UITutorialPopupStory>();
    popup.mPage = &page;
    int ends = 0;
    popup.SetStoryIndex(9001, [&ends] { ++ends; });
    EXPECT_EQ(Picture(page)->Name(), "a");
    runtime.RunFor(1.1f);
    EXPECT_EQ(Picture(page)->Name(), "b");
    EXPECT_EQ(films.running, 1);
    popup.OnConfirmClick();
    popup.OnConfirmClick();
    runtime.RunFor(1);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(films.running, 0);
    popup.SetStoryIndex(9002, [&ends] { ++ends; });  // there is no such page
    EXPECT_EQ(ends, 2);
}

}  // namespace
}  // namespace game
