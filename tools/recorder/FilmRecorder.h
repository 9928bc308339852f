#pragma once

#include <memory>
#include <optional>

#include "engine/Engine.h"
#include "recorder/FilmScript.h"
#include "recorder/FilmWriter.h"
#include "simulator/OneLevel.h"

namespace recorder {

class FilmStage;

// Plays a script on the game's own board and films it, with a hand that shows the touches. The last picture
// fades into the first.
class FilmRecorder {
  public:
    static constexpr int kWidth = 560, kHeight = 448;  // of the window, and so of the film

    explicit FilmRecorder(const FilmScript& script);
    ~FilmRecorder();

    engine::Error Record(std::string& film);

  private:
    void LoadGame();
    engine::Error Begin();
    void LookAtBoard() const;
    void Show(const FilmScript::Touch& touch);
    void MoveHand(engine::Vector3 from, engine::Vector3 to, float seconds);
    engine::Error AwaitRest();
    void Run(float seconds);
    void RunFrame();
    void TurnIntoFirst();
    engine::Vector3 PlaceOf(FilmScript::Cell cell) const;

    const FilmScript& mScript;
    engine::Engine mEngine{engine::Clock::Kind::Simulated, 1};
    std::unique_ptr<game::OneLevel> mLevel;
    std::unique_ptr<FilmStage> mStage;
    engine::SceneObject* mHand = nullptr;
    FilmWriter mWriter;
    std::optional<engine::Image> mFirst;
};

}  // namespace recorder
