#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/tables/RowGroups.h"

// The duel: chests, equipment, levels, stages and ranks. Qualities are 1 Normal, 2 Good, 3 Excellent, 4 Epic, 5 Legend,
// 6 God.
namespace game {
struct TDBattleChestConf {
    int id = 0, level = 0;
    int needCoin = 0; // tokens for the next level; negative at the highest one
    int needTime = 0; // seconds
    float normalRatio = 0, goodRatio = 0, excellentRatio = 0, epicRatio = 0, legendRatio = 0, godRatio = 0;
    ROW(TDBattleChestConf, id, level, needCoin, needTime, normalRatio, goodRatio, excellentRatio, epicRatio,
        legendRatio, godRatio)

    std::array<float, 6> ratios() const
    {
        return {normalRatio, goodRatio, excellentRatio, epicRatio, legendRatio, godRatio};
    }
    float totalRatio = 0;
    std::array<float, 6> weights{}; // cumulative: the first one above the random number gives quality i + 1
    void Reset();
};
struct TDBattleChestConfTable : Table<TDBattleChestConf> {
    static const TDBattleChestConf* GetLevelChestConf(int level)
    {
        return FirstRowWith<&TDBattleChestConf::level>(level);
    }
};

struct TDBattleEquipAttrConf {
    int id = 0;
    int level = 0; // of the piece, plus the bonus of its quality
    int str = 0, sta = 0, dex = 0;
    float strVaryRatio = 0, staVaryRatio = 0, dexVaryRatio = 0; // varies by up to this share
    int sellPrice1 = 0, sellPrice2 = 0, sellPrice3 = 0, sellPrice4 = 0, sellPrice5 = 0,
        sellPrice6 = 0; // tokens, by quality
    ROW(TDBattleEquipAttrConf, id, level, str, sta, dex, strVaryRatio, staVaryRatio, dexVaryRatio, sellPrice1,
        sellPrice2, sellPrice3, sellPrice4, sellPrice5, sellPrice6)
};
struct TDBattleEquipAttrConfTable : Table<TDBattleEquipAttrConf> {
    static const TDBattleEquipAttrConf* GetLevelAttrConf(int level)
    {
        return FirstRowWith<&TDBattleEquipAttrConf::level>(level);
    }
};

struct TDBattleEquipQualityConf {
    int id = 0; // the quality
    std::string comment;
    int bonusLevel = 0;
    int extraAttrNum = 0; // how many of critical hit, recovery and boost
    int deleteExp = 0;
    std::string critRatio, recoverRatio, boostRatio; // "0.05|0.15"
    ROW(TDBattleEquipQualityConf, id, comment, bonusLevel, extraAttrNum, deleteExp, critRatio, recoverRatio, boostRatio)

    std::vector<float> critRange, recoverRange, boostRange;
    void Reset();
    float ranCritRatio() const; // a new random value each time
    float ranRecRatio() const;
    float ranBoostRatio() const;
};
using TDBattleEquipQualityConfTable = Table<TDBattleEquipQualityConf>;

// When a type of equipment becomes available.
struct TDBattleEquipUnlockConf {
    int id = 0; // BattleEquipmentType
    std::string comment;
    int mapId = 0;     // from 1
    float expNeed = 0; // share of that map's experience
    ROW(TDBattleEquipUnlockConf, id, comment, mapId, expNeed)

    float progressValue() const { return expNeed + float(mapId); }
};
using TDBattleEquipUnlockConfTable = Table<TDBattleEquipUnlockConf>;

struct TDBattlePlayerExpConf {
    int id = 0;      // the duel level
    int needExp = 0; // for the next level; negative at the highest one
    ROW(TDBattlePlayerExpConf, id, needExp)
};
using TDBattlePlayerExpConfTable = Table<TDBattlePlayerExpConf>;

// A stage: its prize, its place and the opponent.
struct TDBattleLevelConf {
    int id = 0;
    int rewardGem = 0, rewardChest = 0;
    int rewardDouble = 0; // above 0: an ad doubles the prize
    int sceneId = 0;      // template "Pre_BattleGround" + this
    int treeHp = 0;       // of each rock
    int oppoStr = 0, oppoSta = 0, oppoDex = 0;
    float oppoCritRatio = 0, oppoRecoverRatio = 0, oppoBoostRatio = 0;
    ROW(TDBattleLevelConf, id, rewardGem, rewardChest, rewardDouble, sceneId, treeHp, oppoStr, oppoSta, oppoDex,
        oppoCritRatio, oppoRecoverRatio, oppoBoostRatio)
};
using TDBattleLevelConfTable = Table<TDBattleLevelConf>;

// An initial entry of the leaderboard.
struct TDBattleRankLstConf {
    int id = 0;
    std::string nickname;
    int usrId = 0, stage = 0, level = 0;
    ROW(TDBattleRankLstConf, id, nickname, usrId, stage, level)
};
using TDBattleRankLstConfTable = Table<TDBattleRankLstConf>;

struct TDBattleRankRewardConf {
    int id = 0;
    int type = 0;     // 0 daily, 1 weekly
    std::string rank; // "1", "4~10" or "51+"
    int rewardGem = 0, rewardChest = 0;
    ROW(TDBattleRankRewardConf, id, type, rank, rewardGem, rewardChest)

    int minRank = 0, maxRank = 0; // maxRank -1: and all ranks below
    void Reset();
};
struct TDBattleRankRewardConfTable : Table<TDBattleRankRewardConf> {
    static std::span<const TDBattleRankRewardConf* const> GetTypeRewards(int type)
    {
        return RowsWith<&TDBattleRankRewardConf::type>(type);
    }
};
} // namespace game
