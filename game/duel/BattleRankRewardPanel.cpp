#include "game/duel/BattleRankRewardPanel.h"

#include "framework/core/Timer.h"
#include "framework/data/LanguageTable.h"
#include "game/duel/BattleRankPanel.h"
#include "game/tables/BattleTables.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
void BattleRankRewardItem::SetRewardItem(const TDBattleRankRewardConf& reward)
{
    constexpr std::string_view MEDALS[] = {"#ffe08a", "#e9ebf5", "#f6cfa8"};
    const bool hasMedal = ShowMedal(m_ImgRank, reward.maxRank);
    m_ImgRow->SetColor(engine::ColorNamed(hasMedal             ? MEDALS[reward.maxRank - 1]
                                          : reward.id % 2 == 0 ? "cloth"
                                                               : "card"));
    m_TxtRank->SetText(reward.rank);
    m_RewardGem->SetInfo(reward.rewardGem);
    m_RewardChest->SetInfo(reward.rewardChest);
}

void BattleRankRewardPanel::OnUIInit()
{
    m_ListView->SetCellRenderer({this, &BattleRankRewardPanel::ShowReward});
    Timer::S().Post2Really({this, &BattleRankRewardPanel::ShowTime}, 1, -1);
}

void BattleRankRewardPanel::OnPanelOpen(RankSpan span)
{
    DataAnalysisMgr::S().PushOpenPanel(uiName(), DAPE::ThinkingData);
    m_TimeType = span;
    m_TxtSpan->SetText(TDLanguageTable::Get(m_TimeType == RankSpan::Day ? "Battle_day" : "Battle_week"));
    m_ListView->SetDataCount(int(TDBattleRankRewardConfTable::GetTypeRewards(int(m_TimeType)).size()));
    ShowTime();
}

void BattleRankRewardPanel::ShowReward(Ref<SceneObject> row, int index)
{
    const auto rewards = TDBattleRankRewardConfTable::GetTypeRewards(int(m_TimeType));
    row->Find<BattleRankRewardItem>()->SetRewardItem(*rewards[std::size_t(index)]);
}

void BattleRankRewardPanel::ShowTime()
{
    constexpr int MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
    const int left = BattleRanks::GetLeftSec(m_TimeType);
    m_TxtTimeLeft->SetText(
        TDLanguageTable::GetFormat("Battle_time", left / DAY, left % DAY / HOUR, left % HOUR / MINUTE, left % MINUTE));
}

void BattleRankGetRewardPanel::OnPanelOpen(int reward)
{
    if (reward == 0)
        return CloseSelfPanel();
    DataAnalysisMgr::S().PushOpenPanel(uiName(), DAPE::ThinkingData);
    m_RewardConf = TDBattleRankRewardConfTable::GetData(reward);
    m_ItemGem->SetInfo(m_RewardConf ? m_RewardConf->rewardGem : 0);
    m_ItemChest->SetInfo(m_RewardConf ? m_RewardConf->rewardChest : 0);
}

void BattleRankGetRewardPanel::OnClickClose()
{
    if (m_RewardConf)
        BattleRewardItem::ShowGains(m_BtnClose->position(), m_RewardConf->rewardGem, m_RewardConf->rewardChest);
    HideSelfWithAnim();
}
} // namespace game
