#include "game/shop/ShopRewardPanel.h"

#include "framework/data/AudioMgr.h"
#include "framework/ui/UIMgr.h"
#include "game/ids/AudioID.h"
#include "game/ids/panels/Shop.h"

namespace game {
void ShopRewardItem::SetInfo(const Asset<engine::Sprite>& icon, std::string count)
{
    if (icon)
        m_ImgIcon->SetSprite(icon);
    m_TxtCount->SetText(std::move(count));
}

// Several purchases may arrive in one frame, such as pending ones after a restart. Opening the panel for each would
// show only the last one, so the gains are added to the panel instead.
void ShopRewardPanel::Show(const std::vector<Gain>& gains)
{
    const auto add = [gains](AbstractPanel& panel) { dynamic_cast<ShopRewardPanel&>(panel).OnPanelOpen(gains); };
    UIMgr::S().OpenByKey(Panels::ShopRewardPanel, {}, PanelType::Auto, Run<AbstractPanel&>::Always(add));
}

void ShopRewardPanel::OnPanelOpen(std::vector<Gain> gains)
{
    constexpr std::size_t FITTING = 3; // cards at full size; more are shrunk to fit four per row
    constexpr float SMALLER = 0.74f;
    for (const Gain& gain : gains)
        Instantiate(m_ItemBase, m_Items).Find<ShopRewardItem>()->SetInfo(gain.icon, "+" + gain.count);
    m_Items->SetLocalScale(m_Items->FindAllBelow<ShopRewardItem>().size() > FITTING ? SMALLER : 1);
    if (!gains.empty())
        AudioMgr::S().PlaySound(AudioID::AUDIO_PURCHASE);
}
} // namespace game
