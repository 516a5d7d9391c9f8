#include "game/trade/CoinDropBoxCtrller.h"

#include "framework/ui/UIMgr.h"
#include "game/ids/UIID.h"
#include "game/records/Marks.h"
#include "game/signs/WorldNormalUIPanel.h"

namespace game {
void CoinDropBoxCtrller::OnCreate()
{
    m_Zone->onEnter = {this, &CoinDropBoxCtrller::ShowEntry};
    m_Zone->onExit = {this, &CoinDropBoxCtrller::HideEntry};
}

void CoinDropBoxCtrller::OnFrame(float seconds)
{
    m_Box->SetLocalAngles(m_Box->localAngles() + Vec3(0, rotSpd * seconds, 0)); // its zone stands still
}

void CoinDropBoxCtrller::ShowEntry()
{
    HideEntry();
    m_Entry = WorldNormalUIPanel::ShowBubbleEntry(*this, "GamingIcon_GetBonus", position(),
                                                  {this, &CoinDropBoxCtrller::Open});
}

void CoinDropBoxCtrller::HideEntry() { WorldNormalUIPanel::HideBubble(std::exchange(m_Entry, nullptr)); }

// It goes at once, and so can't be opened again.
void CoinDropBoxCtrller::Open()
{
    const bool knowsBoxes = !isLesson && Marks::Has(Mark::CoinBox);
    UIMgr::S().OpenPanel(knowsBoxes ? UIID::BonusPanel : UIID::BonusGuidePanel);
    Hide();
}

void CoinDropBoxCtrller::Hide()
{
    HideEntry();
    object().Destroy();
}
} // namespace game
