#include "simulator/PuzzleSimulateSerialize.h"

#include <algorithm>
#include <filesystem>
#include <limits>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/DescribeClasses.h"
#include "engine/core/Format.h"
#include "simulator/CsvFileWriter.h"
#include "simulator/PuzzleSimulateAnalytics.h"

namespace game {
namespace {

const engine::DescribedClasses<RawData, SummeryData> kClasses;

template <class To, class From>
void Put(To& column, From value) {
    if (std::cmp_less(value, 0)) {
        column = 0;
    } else if (std::cmp_greater(value, std::numeric_limits<To>::max())) {
        column = std::numeric_limits<To>::max();
    } else {
        column = static_cast<To>(value);
    }
}

}  // namespace

void PuzzleSimulateSerialize::OnGameResult(const SimulatedGame& game, const PuzzleSimulatorConfig& config) {
    if (config.mLogFormatType != LogForamtType::Raw) return;
    RawData& row = mRawDatas.emplace_back();
    Put(row.stage, game.LastSelectedStage);
    Put(row.playNumber, game.playNumber);
    Put(row.success, game.mCurrentStageResult);
    Put(row.phase, game.phase);
    Put(row.limitedRegen, game.mCurrentStageLimitedRegen);
    Put(row.allocationTurns, game.allocationTurns);
    Put(row.usedTurns, game.GetCurrentUsedTurns());
    Put(row.usedSkills, game.CurrentUsedSkillCount);
    Put(row.baseScore, game.GetBaseScore(game.mCurrentStageResult));
    Put(row.bonusScore, game.CurrentSuccBonusScore);
    SetMatchedRawData(row, game);
    SetRandomColorRawData(row, game);
}

void PuzzleSimulateSerialize::SetMatchedRawData(RawData& row, const SimulatedGame& game) {
    using namespace SimulatedMatch;
    const auto& counts = game.CurrentMatchedCounts;
    Put(row.threeMatched, counts.Get(kThree));
    Put(row.squareMatched, counts.Get(kSquare));
    Put(row.stripedMatched, counts.Get(kFourRow) + counts.Get(kFourColumn));
    Put(row.TShapeMatched, counts.Get(kTShape) + counts.Get(kLShape));
    Put(row.rainbowMatched, counts.Get(kFiveRow) + counts.Get(kFiveColumn));
}

void PuzzleSimulateSerialize::SetRandomColorRawData(RawData& row, const SimulatedGame& game) {
    const std::pair<BlockColor, std::uint16_t&> columns[] = {
        {BlockColor::Blue, row.blueColorCount},     {BlockColor::Green, row.GreenColorCount},
        {BlockColor::Orange, row.OrangeColorCount}, {BlockColor::Purple, row.PurpleColorCount},
        {BlockColor::Red, row.RedColorCount},       {BlockColor::Yellow, row.YellowColorCount},
        {BlockColor::Brown, row.BrownColorCount},   {BlockColor::White, row.WhiteColorCount},
        {BlockColor::Black, row.BlackColorCount}};
    for (const auto& [color, column] : columns) column = game.CurrentRandomColorCounts.Get(color);
}

bool PuzzleSimulateSerialize::OnSerialize(const PuzzleSimulateAnalytics& analytics,
                                          const PuzzleSimulatorConfig& config) {
    std::error_code failure;
    std::filesystem::create_directories(config.mLogSavePath, failure);
    CsvFileWriter writer(engine::Format("{0}/{1}({2}) {3:yyyy-MM-dd HH;mm;ss}.csv", config.mLogSavePath,
                                        engine::EnumName(config.mLogFormatType), analytics.LastSelectedStage,
                                        engine::Clock(engine::Clock::Kind::Real).LocalTime()));
    if (config.mLogFormatType == LogForamtType::Raw) {
        writer.Write(std::exchange(mRawDatas, {}));
        return writer.IsGood();
    }
    SummeryData& row = mSummeryData = {};
    Put(row.stageIndex, analytics.LastSelectedStage);
    Put(row.stageAllocationTurns, analytics.allocationTurns);
    row.totalPlayTime = analytics.mTotalElapsedTime / 60;
    Put(row.totalPlayCount, analytics.mTotalStageLoopCount);
    Put(row.successPercent, analytics.GetSuccPercent());
    row.successTotalUsedTurns = analytics.GetSuccTotalUsedTurns();
    row.successAvgUsedTurns = analytics.GetSuccAvgUsedTurns();
    row.successTotalScore = analytics.GetSuccTotalScore();
    row.successBaseScore = analytics.mTotalSuccBaseScore;
    row.successBonusScore = analytics.mTotalSuccBonusScore;
    row.successAvgTotalScore = analytics.GetSuccAvgTotalScore();
    row.successAvgBaseScore = analytics.GetSuccAvgBaseScore();
    row.successAvgBonusScore = analytics.GetSuccAvgBonusScore();
    row.failedAvgScore = analytics.GetFailedAvgScore();
    row.failedAvgPhase = analytics.GetFailedPhaseInfo();
    writer.Write(row, false, false);
    return writer.IsGood();
}

}  // namespace game
