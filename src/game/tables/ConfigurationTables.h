#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/ClassInfo.h"

namespace game {

// One setting a row: "config_account.csv", "config_BE.csv", "config_FE.csv"
struct ConfigurationData {
    int index = 0;
    std::string keyword;             // names a field
    std::vector<std::string> value;  // a single one is the first
    DESCRIBE(ConfigurationData, engine::NoBase, index, keyword, value)
};

// What a new account starts with.
struct AccountConfiguration {
    std::int16_t collectGroupInit = 0;
    std::int16_t collectGoodsInit = 0;
    std::string collectPieceInit;
    int heartInit = 0;
    int goldInit = 0;
    int starInit = 0;
    std::int16_t avatarInit = 0;
    std::vector<int> itemIdInit;
    std::vector<int> itemCountInit;
    DESCRIBE(AccountConfiguration, engine::NoBase, collectGroupInit, collectGoodsInit, collectPieceInit,
             heartInit, goldInit, starInit, avatarInit, itemIdInit, itemCountInit)
};

// Constants of the board and the stage.
struct SystemConfiguration {
    int maxStageLv = 0;
    int fomulaGold = 0;
    float staminaRegen = 0;
    float fomulaLink = 0;
    float fomulaResult1 = 0;
    float fomulaResult2 = 0;
    float rainbowSpecialBlocksRatio = 0;
    int puzzleBlockSize = 0;
    int puzzleMaxWidth = 0;
    int puzzleMaxHeight = 0;
    int puzzlePhaseDistance = 0;
    int awardSpecialTimeNumber = 0;
    int rainbowSpecialBlocksCount = 0;
    std::vector<int> rainbowSpecialBlocksMatchs;
    std::vector<int> awardSpecialBlocks;
    std::vector<int> complimentComboCounts;
    std::vector<int> complimentComboScores;
    int lumianeTurnA = 0;
    int lumianeTurnB = 0;
    float awardRatioRevise = 0;
    float awardBonusScore = 0;
    int exchangeTime = 0;
    int regenLimitCount = 0;
    std::vector<int> mainStageRange;
    std::vector<int> skillCharge;
    int contsDefeatsCnt = 0;
    int contsDefeatsCntRange = 0;
    std::vector<int> contsDefeatsBonusProb;
    int clearADDailyCnt = 0;
    int clearADGold = 0;
    DESCRIBE(SystemConfiguration, engine::NoBase, maxStageLv, fomulaGold, staminaRegen, fomulaLink,
             fomulaResult1, fomulaResult2, rainbowSpecialBlocksRatio, puzzleBlockSize, puzzleMaxWidth,
             puzzleMaxHeight, puzzlePhaseDistance, awardSpecialTimeNumber, rainbowSpecialBlocksCount,
             rainbowSpecialBlocksMatchs, awardSpecialBlocks, complimentComboCounts, complimentComboScores,
             lumianeTurnA, lumianeTurnB, awardRatioRevise, awardBonusScore, exchangeTime, regenLimitCount,
             mainStageRange, skillCharge, contsDefeatsCnt, contsDefeatsCntRange, contsDefeatsBonusProb,
             clearADDailyCnt, clearADGold)
};

// Limits, prices and times around the game.
struct ContentsConfiguration {
    int heartMax = 0;
    std::vector<int> continueCost;
    int continueCostGold = 0;
    int continueExtraTurn = 0;
    int continueExtraTime = 0;
    int requestDivideCount = 0;
    int heartRegen = 0;
    int gachaPriceGold = 0;
    int gachaPriceDia = 0;
    int charSynthRequire = 0;
    int continueLimit = 0;
    int allowance = 0;
    int allowance2 = 0;
    int friendInviteReceiveMax = 0;
    int friendInviteReceiveValid = 0;
    int friendMax = 0;
    int friendMaxSns = 0;
    int friendMaxSnsReward = 0;
    int friendSendMax = 0;
    std::string friendInviteFb;
    int maxChallengeStep = 0;
    int subMissionRegen = 0;
    int subMission = 0;
    int charSynthGold = 0;
    int continueLimitTime = 0;
    std::string ovaUrl;
    std::string noticeLink;
    int freeGachaTime = 0;
    int comIndicator = 0;
    int platformTimeOut = 0;
    std::int16_t eventStart = 0;
    int themeChangeCost = 0;
    int goldGachaTicket = 0;
    int continueCommercial = 0;
    int adGameHeartCount = 0;
    int freeGoldCount = 0;
    int freeGold = 0;
    int eBoosterMax = 0;
    int loadingTipMax = 0;
    std::string charAniResource;
    std::vector<int> imagineThemes;
    std::int16_t specialMission = 0;
    std::int16_t friendSuggest = 0;
    int attendanceId = 0;
    std::int64_t timezoneChange = 0;
    std::vector<std::int16_t> specialMissionExpireItem;
    std::vector<std::string> subtitlesPath;
    std::string subtitlesOpening;
    int offlineModeWaitingTime = 0;
    int nameChangeCost = 0;
    int nameChangeFreeCount = 0;
    int webRequestTimeOut = 0;
    int reWebRequestTimeOut = 0;
    std::vector<int> eRouletteRequire;
    std::vector<int> eRouletteProvision;
    std::vector<int> eMarbleRequire;
    std::vector<int> eMarbleProvision;
    std::vector<int> stagereadyitem;
    std::vector<int> ingamestageitem;
    std::vector<int> adBoostSpecialBlock;
    int adBoostMainCnt = 0;
    int adBoostSpecialCnt = 0;
    float adBoostScoreProb = 0;
    int adPieceDailyCnt = 0;
    int adPieceReward = 0;
    std::vector<std::string> adBannerPro;
    std::vector<std::string> adBannerQa;
    std::vector<std::string> adRewardPro;
    std::vector<std::string> adRewardQa;
    std::vector<int> eCapsuleRequire;
    std::vector<int> eMagicpotRequire;
    int eMagicpotCount = 0;
    std::int64_t specialRefreshTime = 0;
    std::int64_t specialRankingRefreshTime = 0;
    int adMemorylimitAOS = 0;
    int adMemorylimitIOS = 0;
    int challengeTitleString = 0;
    std::int64_t returnLoginPage = 0;
    int startAdLimit = 0;
    float adRequestTimeOut = 0;
    float adShowTimeOut = 0;
    int adBoostOpenStage = 0;
    int starRewardCount = 0;
    int starRewardGacha = 0;
    int starRewardMaxCount = 0;
    int collectRewardId = 0;
    int collectRewarCount = 0;
    std::int16_t idfaOn = 0;
    std::int16_t idfaForcing = 0;
    std::int64_t adTimeLimit = 0;
    std::vector<int> accountLinkReward;
    int heartUnlimit = 0;
    int adRemove = 0;
    int checkDisk = 0;
    int gameRestore = 0;
    DESCRIBE(ContentsConfiguration, engine::NoBase, heartMax, continueCost, continueCostGold,
             continueExtraTurn, continueExtraTime, requestDivideCount, heartRegen, gachaPriceGold,
             gachaPriceDia, charSynthRequire, continueLimit, allowance, allowance2, friendInviteReceiveMax,
             friendInviteReceiveValid, friendMax, friendMaxSns, friendMaxSnsReward, friendSendMax,
             friendInviteFb, maxChallengeStep, subMissionRegen, subMission, charSynthGold, continueLimitTime,
             ovaUrl, noticeLink, freeGachaTime, comIndicator, platformTimeOut, eventStart, themeChangeCost,
             goldGachaTicket, continueCommercial, adGameHeartCount, freeGoldCount, freeGold, eBoosterMax,
             loadingTipMax, charAniResource, imagineThemes, specialMission, friendSuggest, attendanceId,
             timezoneChange, specialMissionExpireItem, subtitlesPath, subtitlesOpening,
             offlineModeWaitingTime, nameChangeCost, nameChangeFreeCount, webRequestTimeOut,
             reWebRequestTimeOut, eRouletteRequire, eRouletteProvision, eMarbleRequire, eMarbleProvision,
             stagereadyitem, ingamestageitem, adBoostSpecialBlock, adBoostMainCnt, adBoostSpecialCnt,
             adBoostScoreProb, adPieceDailyCnt, adPieceReward, adBannerPro, adBannerQa, adRewardPro,
             adRewardQa, eCapsuleRequire, eMagicpotRequire, eMagicpotCount, specialRefreshTime,
             specialRankingRefreshTime, adMemorylimitAOS, adMemorylimitIOS, challengeTitleString,
             returnLoginPage, startAdLimit, adRequestTimeOut, adShowTimeOut, adBoostOpenStage,
             starRewardCount, starRewardGacha, starRewardMaxCount, collectRewardId, collectRewarCount, idfaOn,
             idfaForcing, adTimeLimit, accountLinkReward, heartUnlimit, adRemove, checkDisk, gameRestore)
};

}  // namespace game
