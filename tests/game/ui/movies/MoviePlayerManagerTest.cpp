#include <chrono>
#include <optional>
#include <thread>

#include "engine/assets/Template.h"
#include "engine/core/Json.h"
#include "engine/platform/MakeFilm.h"
#include "engine/platform/SilentSound.h"
#include "game/content/BundleManifest.h"
#include "game/content/ResourceUtils.h"
#include "game/online/ContentPatcher.h"
#include "game/ui/GameWindows.h"
#include "game/ui/movies/MoviePlayerManager.h"
#include "game/ui/movies/UIMovieScreen.h"
#include "game/ui/tutorials/UITutorialPage.h"

namespace game {
namespace {

constexpr int kMovie = 1;  // of the film table

struct Movies : GameWindows {
    void MakeScreen() {
        const auto made = ResourcesManager::Load<engine::Template>("ui/prefabs/common/UIMovieScreen", false);
        screen = made->Create(&root.Object()).GetComponent<UIMovieScreen>();
        movies.Initialize(root.Object());
    }
    void Save(std::string_view film) {
        engine::Files::Get().MakeFolder(ResourceUtils::ToCacheAssetsPath("ova"));
        engine::Files::Get().Write(MoviePlayerManager::GetSaveFileFullPath(kMovie), film);
    }
    void Play() {
        played.reset();
        movies.StreamingPlayMovie(kMovie, [this](bool isPlayed) { played = isPlayed; });
    }
    // Films are read and decoded in real time.
    template <class Condition>
    bool Await(Condition condition) {
        for (int i = 0; i < 3000 && !condition(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            runtime.RunFrame();
        }
        return condition();
    }

    engine::SilentSound sound{runtime.clock};
    MoviePlayerManager& movies = *MoviePlayerManager::Instance();
    UIMovieScreen* screen = nullptr;
    std::optional<bool> played;
};

TEST_F(Movies, WhoeverAsksForOneAlwaysHears) {
    Play();
    EXPECT_EQ(played, false);  // no screen
    MakeScreen();
    Play();
    EXPECT_EQ(played, false);  // no file
    movies.ResourcePlayMovie("nothing.mp4", [this](bool isPlayed) { played = isPlayed; });
    EXPECT_EQ(played, false);
    Save("no film");
    Play();
    EXPECT_FALSE(played);
    EXPECT_TRUE(Await([&] { return played.has_value(); }));
    EXPECT_EQ(played, false);
    EXPECT_TRUE(root.GetCamera().IsActive());
}

TEST_F(Movies, EpisodesLieOnTheirSideAndHaveControls) {
    MakeScreen();
    Save(engine::MakeFilm(std::vector<engine::Image>(200, engine::Image::Filled(64, 32, 0xFF0000FF)), 10,
                          true));
    Play();
    ASSERT_TRUE(Await([&] { return screen->mMovieSubtitlesController->IsActive(); }));
    EXPECT_FALSE(root.GetCamera().IsActive());
    EXPECT_TRUE(movies.IsPlaying());
    EXPECT_EQ(screen->mMovieTexture->size, (engine::Vector2{1920, 960}));
    EXPECT_FALSE(screen->mSkipButton->IsActive());

    UIMovieController& controls = *screen->mMovieSubtitlesController->mController;
    screen->mMovieSubtitlesController->OnClickControll();
    EXPECT_EQ(screen->mMovieSubtitlesController->mSubTitleBottomLabel->Object().LocalPosition().y, 320 - 60);
    controls.OnPauseClick();
    runtime.RunFor(3);
    EXPECT_TRUE(controls.IsActive());  // as long as it is paused
    controls.OnNextClick();
    EXPECT_NEAR(screen->mMovieClip->Time(), 5, 1);
    for (int i = 0; i < 4; ++i) controls.OnNextClick();
    EXPECT_NEAR(controls.mSlider->value, 0.99f, 0.001f);
    for (int i = 0; i < 5; ++i) controls.OnPreClick();
    EXPECT_NEAR(controls.mSlider->value, 0.01f, 0.001f);
    controls.OnStartClick();
    runtime.RunFor(1);
    EXPECT_TRUE(controls.IsActive());
    runtime.RunFor(1.5f);
    EXPECT_FALSE(controls.IsActive());

    UIMovieSubtitles& words = *screen->mMovieSubtitlesController;
    words.SetTitleWidth(900, *screen->mMovieClip, {{{0, 5000, "below"}, {1, 10000, "above"}}});
    const struct {
        float time;
        const char *below, *above;
    } moments[] = {{4, "", ""}, {6, "below", ""}, {9, "below", ""}, {11, "", "above"}};
    for (const auto& [time, below, above] : moments) {
        screen->mMovieClip->Seek(time);
        runtime.RunFrame();
        const auto shown = [](const engine::Label& label) { return label.IsActive() ? label.text : ""; };
        EXPECT_EQ(shown(*words.mSubTitleBottomLabel), below) << time;
        EXPECT_EQ(shown(*words.mSubTitleTopLabel), above) << time;
    }

    EXPECT_FALSE(played);
    PressBack();
    EXPECT_EQ(played, true);
    EXPECT_FALSE(movies.IsPlaying());
    EXPECT_TRUE(root.GetCamera().IsActive());

    Play();
    PressBack();
    EXPECT_EQ(played, true) << "nobody has to wait for it";
    EXPECT_TRUE(root.GetCamera().IsActive());

    Play();
    ASSERT_TRUE(Await([&] { return screen->IsPrepared(); }));
    runtime.RunFor(21);
    EXPECT_TRUE(Await([&] { return played.has_value(); }));  // it ends by itself, too
}

TEST_F(Movies, RunInAWindowUntilTheGameEnds) {
    BundleManifest films{.mBundleVersion = "1.0.0"};
    films.mBuildHash = {{.name = "line.mp4", .version = 1}};
    files.Write(ResourceUtils::ToCacheAssetsPath("videocached.txt"), engine::WriteJson(films));
    files.Write(ResourceUtils::ToCacheAssetsPath("video/line.mp4"),
                engine::MakeFilm(std::vector<engine::Image>(20, engine::Image::Filled(64, 32, 0xFF0000FF)),
                                 10, true));
    ContentPatcher& content = *ContentPatcher::Instance();
    content.StartRoutine(content.PatchChecksumProcess());
    ASSERT_FALSE(content.GetVideoURLFromCache("line.mp4").empty());

    TutorialPageTable row;
    row.index = 9001;
    row.type = 1;
    row.fileName = {"line.mp4"};
    GameTableManager::AddRows(std::span<const TutorialPageTable>(&row, 1));
    auto& object = engine::SceneObject::Create("page", &root.Object());  // is destroyed after the film player
    auto& page = object.AddComponent<UITutorialPage>();
    page.mTexturex = &object.AddComponent<engine::TextureWidget>();
    page.Start(GameTableManager::GetNullableData<TutorialPageTable>(9001));
    EXPECT_TRUE(Await([&page] { return page.mTexturex->texture->Width() > 1; }));
}

TEST_F(Movies, KnowTheirFiles) {
    EXPECT_TRUE(MoviePlayerManager::IsOvaFile("ova/1kr.mp4"));
    for (const char* other :
         {"", "1kr", "1en.mp4", "0kr.mp4", "abckr.mp4", "99kr.mp4", "kr.mp4", "1kr.mp3"}) {
        EXPECT_FALSE(MoviePlayerManager::IsOvaFile(other)) << other;
    }
    EXPECT_FALSE(MoviePlayerManager::IsExistOvaFiles());
    Save("film");
    const std::string other = ResourceUtils::ToCacheAssetsPath("ova") + "/notes.txt";
    engine::Files::Get().Write(other, "mine");
    EXPECT_TRUE(MoviePlayerManager::IsExistOvaFiles());
    MoviePlayerManager::DeleteOvaFiles();
    EXPECT_FALSE(MoviePlayerManager::IsExistOvaFiles());
    EXPECT_TRUE(engine::Files::Get().Exists(other));
}

}  // namespace
}  // namespace game
