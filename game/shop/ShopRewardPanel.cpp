#include "game/shop/ShopRewardPanel.h"

#include "framework/data/AudioMgr.h"
#include "game/ids/AudioID.h"

namespace game {
void ShopRewardItem::SetInfo(const Asset<engine::Sprite>& icon, std::string count)
{
    if (icon)
        m_ImgIcon->SetSprite(icon);
    m_TxtCount->SetText(std::move(count));
}

void ShopRewardPanel::OnPanelOpen(const Args& args)
{
    const Args& goods = args.size() == 1 ? args.List(0) : args;
    for (int i = 0; i + 1 < goods.size(); i += 2)
        Instantiate(m_ItemBase, m_Items)
            .Find<ShopRewardItem>()
            ->SetInfo(goods.Record<Asset<engine::Sprite>>(i), "+" + goods[i + 1].Shown());
    if (goods.size() > 0)
        AudioMgr::S().PlaySound(AudioID::AUDIO_PURCHASE);
}
} // namespace game
