#pragma once

#include <memory>
#include <optional>

#include "engine/Engine.h"
#include "recorder/FilmWriter.h"
#include "recorder/Loop.h"
#include "simulator/OneLevel.h"

namespace recorder {

class LoopStage;

// Plays a loop on the game's own board and films it, with a hand that shows the touches. The last picture
// fades into the first.
class LoopRecorder {
  public:
    static constexpr int kWidth = 560, kHeight = 448;  // of the window, and so of the film

    explicit LoopRecorder(const Loop& loop);
    ~LoopRecorder();

    engine::Error Record(std::string& film);

  private:
    void LoadGame();
    engine::Error Begin();
    void LookAtBoard() const;
    void Show(const Loop::Touch& touch);
    void MoveHand(engine::Vector3 from, engine::Vector3 to, float seconds);
    engine::Error AwaitRest();
    void Run(float seconds);
    void RunFrame();
    void TurnIntoFirst();
    engine::Vector3 PlaceOf(Loop::Cell cell) const;

    const Loop& mLoop;
    engine::Engine mEngine{engine::Clock::Kind::Simulated, 1};
    std::unique_ptr<game::OneLevel> mLevel;
    std::unique_ptr<LoopStage> mStage;
    engine::SceneObject* mHand = nullptr;
    FilmWriter mWriter;
    std::optional<engine::Image> mFirst;
};

}  // namespace recorder
