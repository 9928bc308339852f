#include "simulator/AIPatterns.h"

#include <algorithm>

#include "engine/core/DescribeClasses.h"
#include "game/board/play/PuzzleBlockExtension.h"
#include "simulator/MoveRating.h"
#include "simulator/SimulateTurn.h"

namespace game {
namespace {

const engine::DescribedClasses<AIPatternSetData, AIPatternMixingData, AIPatternMatchingData,
                               AIPatternPerformSpecialData, AIPatternPerformSkillData, AIPatternGoalData>
    kClasses;

constexpr int kTurnsPerItem = 12;

}  // namespace

bool AIPatternMixingData::Play(SimulateTurn& turn) const {
    if (!turn.Happens(mixPercent)) return false;
    return turn.PlayAny([this](const SimulateMove& move) {
        if (move.kind != SimulateMove::Kind::Mix || !IsAvailableSpecialBlock(move.other)) return false;
        const int a = move.tile->BaseID, b = move.other->BaseID;
        return allMixing || (a == blockAID && b == blockBID) || (a == blockBID && b == blockAID);
    });
}

bool AIPatternMatchingData::Play(SimulateTurn& turn) const {
    MoveRating rating(turn.Board());
    const std::pair<SpecialMatch, int> wishes[] = {{SpecialMatch::Rainbow, rainbowMatchPercent},
                                                   {SpecialMatch::SmallBomb, smallMatchPercent},
                                                   {SpecialMatch::Line, stripedMatchPercent},
                                                   {SpecialMatch::Missile, missileMatchPercent}};
    return std::ranges::any_of(wishes, [&](const auto& wish) {
        return turn.Happens(wish.second) && turn.PlayAny([&](const SimulateMove& move) {
            return !move.IsSpecialAction() && rating.MadeBy(move) == wish.first;
        });
    });
}

bool AIPatternPerformSpecialData::Play(SimulateTurn& turn) const {
    const auto play = [&turn](int percent, SimulateMove::Kind kind) {
        return turn.Happens(percent) &&
               turn.PlayAny([kind](const SimulateMove& move) { return move.kind == kind; });
    };
    return play(performExplodePercent, SimulateMove::Kind::Tap) ||
           play(performDragingPercent, SimulateMove::Kind::Explode);
}

bool AIPatternPerformSkillData::Play(SimulateTurn& turn) const {
    return turn.Choices().Range(0, kTurnsPerItem) == 0 && turn.UseItem();
}

bool AIPatternGoalData::Play(SimulateTurn& turn) const {
    std::vector<SimulateMove> moves = turn.Moves();
    if (moves.empty()) return false;
    turn.Choices().Shuffle(moves);
    if (movesLookedAt <= kRandom) return turn.Play(moves.front());
    moves.resize(std::min(moves.size(), static_cast<std::size_t>(movesLookedAt)));

    MoveRating rating(turn.Board());
    const SimulateMove* best = nullptr;
    float most = 0;
    for (const SimulateMove& move : moves) {
        const float value = rating.Rate(move);
        if (best && value <= most) continue;
        best = &move;
        most = value;
    }
    return turn.Play(*best);
}

}  // namespace game
