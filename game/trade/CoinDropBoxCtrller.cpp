#include "game/trade/CoinDropBoxCtrller.h"

#include "engine/tween/Tween.h"
#include "framework/ui/UIMgr.h"
#include "game/buildings/FarmMgr.h"
#include "game/entities/EffectControl.h"
#include "game/ids/panels/Gifts.h"
#include "game/records/SavedFlags.h"
#include "game/signs/WorldNormalUIPanel.h"

namespace game {
void CoinDropBoxCtrller::OnCreate() { Fall(); }

// It appears in mid-air, and raises dust where it lands.
void CoinDropBoxCtrller::Fall()
{
    constexpr float GROWTH = 0.3f, FALL = 1.5f, HEIGHT = 9; // seconds and metres; FALL and HEIGHT match the animation
    m_Model->SetLocalScale(0);
    m_Model->SetLocalPosition({0, HEIGHT, 0}); // otherwise it would grow out of the ground
    engine::ScaleTo(m_Model, 1, GROWTH).With(engine::Ease::OutBack);
    engine::MoveLocalTo(m_Model, Vec3(0), GROWTH).With(engine::Ease::OutBack);
    engine::Delay(*this, FALL, {this, [this] {
                                    EffectControl::S().PlayPosEffect("Pre_Poof", position());
                                    m_hasLanded = true;
                                }});
}

void CoinDropBoxCtrller::OnFrame(float seconds)
{
    m_Model->SetLocalAngles(m_Model->localAngles() + Vec3(0, rotSpd * seconds, 0));
    const bool isHere = m_hasLanded && isPlayerHere();
    if (std::exchange(m_wasHere, isHere) != isHere)
        isHere ? ShowEntry() : HideEntry();
}

bool CoinDropBoxCtrller::isPlayerHere() const // from any side
{
    constexpr float REACH = 2.6f; // metres
    constexpr Vec3 FLAT{1, 0, 1};
    const Ref<SceneObject> player = FarmMgr::S().TrsPlayer();
    return player && glm::distance(player->position() * FLAT, position() * FLAT) < REACH;
}

void CoinDropBoxCtrller::ShowEntry()
{
    HideEntry();
    m_Entry = WorldNormalUIPanel::ShowBubbleEntry(*this, "GamingIcon_GetBonus", position(),
                                                  {this, &CoinDropBoxCtrller::Open});
}

void CoinDropBoxCtrller::HideEntry() { WorldNormalUIPanel::HideBubble(std::exchange(m_Entry, nullptr)); }

// The box disappears at once, so it can't be opened again.
void CoinDropBoxCtrller::Open()
{
    const bool knowsBoxes = !isTutorialBox && SavedFlags::Has(SavedFlag::CoinBox);
    UIMgr::S().OpenPanel(knowsBoxes ? Panels::BonusPanel : Panels::BonusGuidePanel);
    Hide();
}

void CoinDropBoxCtrller::Hide()
{
    HideEntry();
    EffectControl::S().PlayPosEffect("Pre_Poof", position());
    object().Destroy();
}
} // namespace game
