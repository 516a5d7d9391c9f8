#include "game/trade/CoinDropBoxCtrller.h"

#include "engine/tween/Tween.h"
#include "framework/ui/UIMgr.h"
#include "game/entities/EffectControl.h"
#include "game/ids/panels/Shop.h"
#include "game/records/Marks.h"
#include "game/signs/WorldNormalUIPanel.h"

namespace game {
void CoinDropBoxCtrller::OnCreate()
{
    m_Zone->onEnter = {this, &CoinDropBoxCtrller::ShowEntry};
    m_Zone->onExit = {this, &CoinDropBoxCtrller::HideEntry};
    Fall();
}

// It appears in mid-air, and raises dust where it lands.
void CoinDropBoxCtrller::Fall()
{
    constexpr float GROWTH = 0.3f, FALL = 1.5f; // seconds; the second one is that of its animation
    m_Model->SetLocalScale(0);
    engine::ScaleTo(m_Model, 1, GROWTH).With(engine::Ease::OutBack);
    engine::Delay(*this, FALL, {this, [this] { EffectControl::S().PlayPosEffect("Pre_Poof", position()); }});
}

void CoinDropBoxCtrller::OnFrame(float seconds)
{
    m_Model->SetLocalAngles(m_Model->localAngles() + Vec3(0, rotSpd * seconds, 0));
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
    UIMgr::S().OpenPanel(knowsBoxes ? Panels::BonusPanel : Panels::BonusGuidePanel);
    Hide();
}

void CoinDropBoxCtrller::Hide()
{
    HideEntry();
    object().Destroy();
}
} // namespace game
