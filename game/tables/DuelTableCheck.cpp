#include <algorithm>
#include <cmath>

#include "engine/assets/Pack.h"
#include "game/ids/Define.h"
#include "game/tables/BattleTables.h"
#include "game/tables/TableFaults.h"

namespace game {
static void CheckEquipment(TableFaults& faults)
{
    int best = 0;
    for (int quality = 1; quality <= Define::BATTLE_EQUIP_QUALITY_COUNT; ++quality) {
        const auto* row = TDBattleEquipQualityConfTable::Find(quality);
        faults.Expect(row && row->critRange.size() == 2 && row->recoverRange.size() == 2 && row->boostRange.size() == 2,
                      "BattleEquipQualityConf", quality, "is missing, or a range doesn't have two numbers");
        best = row ? std::max(best, row->bonusLevel) : best;
    }
    for (int level = 1; level <= Define::BATTLE_EQUIP_LVL_MAX + best; ++level)
        faults.Expect(TDBattleEquipAttrConfTable::GetLevelAttrConf(level), "BattleEquipAttrConf", level,
                      "no row for this level");
    bool canBegin = false;
    for (const auto* part : TDBattleEquipUnlockConfTable::dataList()) {
        canBegin |= part->progressValue() <= 1;
        faults.Expect(part->expNeed >= 0 && part->expNeed <= 1, "BattleEquipUnlockConf", part->id,
                      "ExpNeed must be between 0 and 1");
        faults.Expect(part->mapId >= 1 && part->mapId <= int(Define::MAP_EXP_MAX.size()), "BattleEquipUnlockConf",
                      part->id, "unknown map");
    }
    faults.Expect(canBegin, "BattleEquipUnlockConf", 1, "at least one part must be available to new players");
}

static void CheckLevels(TableFaults& faults)
{
    const int chests = TDBattleChestConfTable::count();
    for (int level = 1; level <= chests; ++level) {
        const auto* chest = TDBattleChestConfTable::GetLevelChestConf(level);
        const auto isShare = [](float ratio) { return ratio >= 0; };
        faults.Expect(chest && std::ranges::all_of(chest->ratios(), isShare) &&
                          std::abs(chest->totalRatio - 1) < 0.001f,
                      "BattleChestConf", level, "the ratios must add up to 1, since players see them");
        faults.Expect(chest && chest->totalRatio > 0 && (chest->needCoin < 0) == (level == chests), "BattleChestConf",
                      level, "levels must start at 1, and only the last one has the price -1");
    }
    const int levels = TDBattlePlayerExpConfTable::count();
    for (int level = 1; level <= levels; ++level) {
        const auto* row = TDBattlePlayerExpConfTable::Find(level);
        faults.Expect(row && row->needExp != 0 && (row->needExp < 0) == (level == levels), "BattlePlayerExpConf", level,
                      "levels must start at 1, and only the last one has the price -1");
    }
}

static void CheckStagesAndPrizes(TableFaults& faults)
{
    for (int stage = 1; stage <= TDBattleLevelConfTable::count(); ++stage) {
        const auto* row = TDBattleLevelConfTable::Find(stage);
        faults.Expect(row && row->treeHp > 0 && row->oppoStr > 0 && row->oppoSta > 0, "BattleLevelConf", stage,
                      "stages must start at 1, and the opponent's attributes must be positive");
        if (row && engine::Pack::FindAll(engine::Format("Pre_BattleGround{0}", row->sceneId)).empty())
            faults.Fault("BattleLevelConf", stage, "unknown arena {0}", row->sceneId);
    }
    faults.Expect(TDBattleRankLstConfTable::count() >= Define::BATTLE_RANK_MAX_COUNT, "BattleRankLstConf",
                  TDBattleRankLstConfTable::count(), "needs at least 50 rows");
    for (const int type : {0, 1}) {
        int covered = 0; // all ranks up to this one
        for (const auto* row : TDBattleRankRewardConfTable::GetTypeRewards(type)) {
            faults.Expect(row->minRank == covered + 1, "BattleRankRewardConf", row->id,
                          "ranks must be listed from the best one, without gaps");
            covered = row->maxRank;
        }
        faults.Expect(covered == -1, "BattleRankRewardConf", type,
                      "the last row of each type must be open-ended, such as 51+");
    }
}

void CheckDuelTables(TableFaults& faults)
{
    CheckEquipment(faults);
    CheckLevels(faults);
    CheckStagesAndPrizes(faults);
}
} // namespace game
