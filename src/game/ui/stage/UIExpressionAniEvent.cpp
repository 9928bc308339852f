#include "game/ui/stage/UIExpressionAniEvent.h"

#include <array>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/DescribeClasses.h"
#include "engine/core/Runtime.h"
#include "game/board/play/PuzzleBoard.h"
#include "game/flow/UIEvent.h"
#include "game/stage/PuzzleStageManager.h"
#include "game/tables/ConfigurationTables.h"

namespace game {
namespace {

const engine::DescribedClasses<UIExpressionAniEvent> kClass;

constexpr std::array<std::string_view, 13> kStates{"idle",   "idle_bad1", "idle_bad2", "bad",      "good",
                                                   "great",  "excellent", "awesome",   "progress", "suggest",
                                                   "reward", "win",       "defeat"};
constexpr int kBadFaces = 5, kGoodFaces = 2;

}  // namespace

void UIExpressionAniEvent::OnCreated() {
    UIEvent::AddEvent<EventChangeExpression, &UIExpressionAniEvent::OnExpression>(*this);
}

void UIExpressionAniEvent::SetLimitValue() {
    const StageTableBase* stage = PuzzleStageManager::Instance()->CurrentStage();
    const Row<SystemConfiguration> settings = GameTableManager::SystemConf();
    if (!stage) return;
    mIdeleBad1 = stage->limitValue * settings->lumianeTurnA;
    mIdeleBad2 = stage->limitValue * settings->lumianeTurnB;
}

void UIExpressionAniEvent::IdeleAniCheck() {
    const PuzzleStageManager& stage = *PuzzleStageManager::Instance();
    const PuzzleBoard* board = stage.CurrentPhaseBoard();
    if (!board || board->CurrentlyAwarding()) return;
    const int left = stage.CurrentLimit() * 100;
    SetExpressionState(left > mIdeleBad1   ? ExpressionAni::IDLE
                       : left > mIdeleBad2 ? ExpressionAni::IDLE_BAD1
                                           : ExpressionAni::IDLE_BAD2);
}

void UIExpressionAniEvent::ExpressionCompliment(ComplimentType type) {
    if (type == ComplimentType::None) return;
    const int face = static_cast<int>(ExpressionAni::GOOD) + static_cast<int>(type) - 1;
    if (static_cast<int>(mCurState) < face) SetExpressionState(static_cast<ExpressionAni>(face));
}

void UIExpressionAniEvent::CheckExpression() {
    if (!std::exchange(mIsProgressActionRun, false)) SetExpressionState(ExpressionAni::BAD);
}

void UIExpressionAniEvent::ChangeExpression(ExpressionAni expression) {
    if (expression == ExpressionAni::PROGRESS) mIsProgressActionRun = true;
    if (expression > mCurState) SetExpressionState(expression);
}

void UIExpressionAniEvent::SetExpressionState(ExpressionAni expression) {
    if (expression == mCurState) return;
    mCurState = expression;
    std::string state(kStates[static_cast<std::size_t>(expression)]);
    engine::Random& random = engine::Runtime::Get().random;
    if (expression == ExpressionAni::BAD) state += std::to_string(random.Range(1, kBadFaces + 1));
    if (expression == ExpressionAni::GOOD) state += std::to_string(random.Range(1, kGoodFaces + 1));
    mAni->Play(state);
}

}  // namespace game
