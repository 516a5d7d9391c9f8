#include "game/duel/BattleRanks.h"

#include <algorithm>

#include "framework/data/LanguageTable.h"
#include "framework/ui/UIMgr.h"
#include "game/records/BattleInfoMgr.h"
#include "game/records/PackMgr.h"
#include "game/tables/BattleTables.h"

namespace game {
std::vector<BattleRankInfoPack> BattleRanks::GetRankLst() const
{
    std::vector<BattleRankInfoPack> rivals;
    for (const TDBattleRankLstConf* const row : TDBattleRankLstConfTable::dataList())
        rivals.push_back({row->nickname, row->level, row->stage});
    std::ranges::stable_sort(rivals, std::greater(), &BattleRankInfoPack::battleLvl);
    return rivals;
}

BattleRankInfoPack BattleRanks::GetPlayer() const
{
    const BattleData& player = BattleInfoMgr::data();
    return {TDLanguageTable::Get("Battle_you"), player.playerLvl, player.battleLvl};
}

std::vector<BattleRankInfoPack> BattleRanks::GetBoard() const
{
    std::vector<BattleRankInfoPack> board = GetRankLst();
    const int rank = GetPlayerRank();
    if (rank > 0)
        board.insert(board.begin() + rank - 1, GetPlayer());
    if (rank > 1)
        board.pop_back();
    return board;
}

int BattleRanks::GetPlayerRank() const
{
    const std::vector<BattleRankInfoPack> rivals = GetRankLst();
    const auto behind = std::ranges::find_if(
        rivals, [stage = BattleInfoMgr::data().battleLvl](const auto& rival) { return rival.battleLvl <= stage; });
    return behind == rivals.end() ? 0 : int(behind - rivals.begin()) + 1;
}

std::string BattleRanks::GetRivalName() const
{
    const std::vector<BattleRankInfoPack> rivals = GetRankLst();
    const int rank = GetPlayerRank();
    if (rivals.empty())
        return "";
    return rank == 0 ? rivals.back().usrName : rivals[std::size_t(std::max(rank - 2, 0))].usrName;
}

const TDBattleRankRewardConf* BattleRanks::FindRankReward(RankSpan span) const
{
    const auto rewards = TDBattleRankRewardConfTable::GetTypeRewards(int(span));
    const int rank = GetPlayerRank();
    if (rewards.empty())
        return nullptr;
    if (rank == 0)
        return rewards.back();
    const auto own = std::ranges::find_if(rewards, [rank](const TDBattleRankRewardConf* reward) {
        return reward->minRank <= rank && (reward->maxRank <= 0 || rank <= reward->maxRank);
    });
    return own == rewards.end() ? nullptr : *own;
}

int BattleRanks::GetLeftSec(RankSpan span)
{
    constexpr int DAY = 86400;
    const DateTime now = Clock::now();
    const int days =
        span == RankSpan::Day ? 1 : 7 - BattleInfoMgr::data().GetPassDay() % 7; // when the weekly prize is due
    return engine::ToInt(now.date() + days * DAY - now);
}

void BattleRanks::CheckBattleRankReward(RankSpan span)
{
    BattleData& player = BattleInfoMgr::data();
    if (!(span == RankSpan::Day ? player.CheckPassDay() : player.CheckPassWeek()))
        return;
    const TDBattleRankRewardConf* const reward = FindRankReward(span);
    if (!reward)
        return Log::e("No reward of type {0} for rank {1}", int(span), GetPlayerRank());
    span == RankSpan::Day ? player.RecordPassDay() : player.RecordPassWeek();
    if (reward->rewardGem > 0)
        PackMgr::S().AddPlayerItem(reward->rewardGem, ItemTypeEnum::Gem, "duel rank");
    player.chestData.AddChestCount(std::max(0, reward->rewardChest));
    UIMgr::S().OpenPanel(Panels::BattleRankGetRewardPanel, reward->id);
}
} // namespace game
