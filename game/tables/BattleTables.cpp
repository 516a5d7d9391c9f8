#include "game/tables/BattleTables.h"

#include "framework/core/Helper.h"
#include "framework/core/RandomHelper.h"
#include "game/tables/Cells.h"

namespace game {
void TDBattleChestConf::Reset()
{
    totalRatio = 0;
    for (std::size_t i = 0; i < weights.size(); ++i)
        weights[i] = totalRatio += ratios()[i];
}

void TDBattleEquipQualityConf::Reset()
{
    critRange = ParseFractions(critRatio);
    recoverRange = ParseFractions(recoverRatio);
    boostRange = ParseFractions(boostRatio);
}

static float Draw(const std::vector<float>& range)
{
    return range.size() < 2 ? 0 : RandomHelper::Range(range[0], range[1]);
}

float TDBattleEquipQualityConf::ranCritRatio() const { return Draw(critRange); }

float TDBattleEquipQualityConf::ranRecRatio() const { return Draw(recoverRange); }

float TDBattleEquipQualityConf::ranBoostRatio() const { return Draw(boostRange); }

void TDBattleRankRewardConf::Reset()
{
    const char separator = rank.find('+') != std::string::npos ? '+' : '~';
    const std::vector<int> bounds = Helper::String2ListInt(rank, separator);
    if (bounds.size() < 2) {
        minRank = maxRank = int(ParseWholeNumber(rank));
        return;
    }
    minRank = bounds[0];
    maxRank = separator == '+' ? -1 : bounds[1];
}
} // namespace game
