#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/core/Runtime.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Tween.h"

namespace engine {
namespace {

// Starts tweens, timed calls and waits of every kind at random, and notes when and where each thing happens.
class Game : public Component {
  public:
    DESCRIBE(Game, Component)

    Routine Play() {
        for (int round = 0; round < 200; ++round) {
            Timeline timeline = Timeline::Create();
            const int parts = Chance().Range(1, 5);
            for (int i = 0; i < parts; ++i) {
                const Vector3 to{Chance().Range(-1.0f, 1.0f), Chance().Range(-1.0f, 1.0f), 0};
                Tween move = Tween::MoveLocal(Object(), to, Chance().Range(0.0f, 0.3f));
                if (Chance().Range(0, 3) == 0) move.OnStart(Note("starts"));
                if (Chance().Range(0, 3) == 0) move.OnComplete(Note("arrives"));
                timeline.Append(std::move(move));
            }
            timeline.Insert(Chance().Range(0.0f, 0.5f), Note("is called"));
            timeline.SetEase(static_cast<Ease>(Chance().Range(0, static_cast<int>(Ease::BounceOut) + 1)));
            timeline.Play();
            if (Chance().Range(0, 4) == 0) InvokeEvery<&Game::Tick>(0, 0.07f);
            switch (Chance().Range(0, 6)) {
                case 0: co_await timeline; break;
                case 1: co_await Seconds(Chance().Range(0.0f, 0.4f)); break;
                case 2: co_await RealSeconds(Chance().Range(0.0f, 0.4f)); break;
                case 4: co_await NextFixedStep(); break;
                case 5: co_await Frames(3); break;
                case 3: co_await Until([timeline] { return !timeline.IsActive(); }); break;
            }
            timeline.Kill();
            CancelAllInvokes();
            Note("goes on")();
        }
    }
    void Tick() { Note("ticks")(); }

    std::vector<std::string> notes;

  private:
    static Random& Chance() { return Runtime::Get().random; }
    Callback Note(const char* what) {
        return [this, what] {
            const Vector3 place = Object().LocalPosition();
            notes.push_back(std::to_string(Runtime::Get().clock.GameTime()) + " " + what + " at " +
                            std::to_string(place.x) + " " + std::to_string(place.y) + ", then " +
                            std::to_string(Chance().Range(0, 1000)));
        };
    }
};

TEST(Leaps, ChangeNothing) {
    std::vector<std::string> notes[2];
    std::int64_t frames[2];
    for (const bool leaps : {false, true}) {
        Runtime runtime(Clock::Kind::Simulated, 7);
        runtime.AllowLeaps(leaps);
        runtime.clock.SetTimeScale(0.7f);
        Game& game = SceneObject::Create("game").AddComponent<Game>();
        const RoutineHandle play = game.StartRoutine(game.Play());
        while (play.IsRunning()) runtime.RunFrame();
        notes[leaps] = game.notes;
        frames[leaps] = runtime.clock.FrameNumber();
    }
    EXPECT_GT(notes[0].size(), 500u);
    for (std::size_t i = 0; i < notes[0].size(); ++i) ASSERT_EQ(notes[0][i], notes[1][i]) << i;
    EXPECT_LT(frames[1], frames[0] * 3 / 4);
}

}  // namespace
}  // namespace engine
