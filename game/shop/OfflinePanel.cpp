#include "game/shop/OfflinePanel.h"

#include "framework/data/DurationWords.h"
#include "framework/data/LanguageTable.h"
#include "game/adverts/AdsPlayMgr.h"
#include "game/ids/Events.h"
#include "game/records/LongToShortHelper.h"
#include "game/records/PlayerInfoMgr.h"
#include "game/shop/BonusMgr.h"

namespace game {
void OfflinePanel::OnUIInit()
{
    m_BtnCancel->onClick.Add({this, &OfflinePanel::OnClickClose});
    m_BtnBoost->onClick.Add({this, &OfflinePanel::OnClickBoost});
}

void OfflinePanel::OnPanelOpen(const Args& args)
{
    const int minutes = args.Int(0);
    m_Reward = CoinReward(BonusMgr::S().GetTimeBonus(minutes));
    if (m_Reward.coins() <= 0)
        return CloseSelfPanel();
    m_TxtDesc->SetText(
        TDLanguageTable::GetFormat("Offline_des", DurationWords::FormatSecOutTwoEx(60 * minutes, false, false)));
    m_TxtReward->SetText("+" + LongToShortHelper::Long2ShortStr(m_Reward.coins()));
}

static bool Pay(const CoinReward& reward, int times, std::string_view source, Vec3 from)
{
    const bool isPaid = reward.Pay(times, source, from);
    if (isPaid)
        PlayerInfoMgr::data().bonusData.offlineMinutes = 0;
    return isPaid;
}

void OfflinePanel::OnClickClose()
{
    if (Pay(m_Reward, 1, "offline", m_TxtReward->position()))
        HideSelfWithAnim();
}

void OfflinePanel::OnClickBoost()
{
    const auto pay = [panel = Ref(*this), reward = m_Reward, from = m_TxtReward->position()](bool) {
        if (Pay(reward, 2, "offline_ad", from) && panel)
            panel->HideSelfWithAnim();
    };
    AdsPlayMgr::S().PlayRewardAd("OfflineDouble", Run<bool>::Always(pay));
}

void OfflinePanel::OnClose() { SendEvent(Events::CheckSignable); }
} // namespace game
