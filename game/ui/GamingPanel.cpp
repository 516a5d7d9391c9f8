#include "game/ui/GamingPanel.h"

#include "framework/ui/UIMgr.h"
#include "game/core/Define.h"
#include "game/core/EventID.h"
#include "game/core/GameCamMgr.h"
#include "game/core/UIID.h"
#include "game/core/WorldInfoMgr.h"

namespace game {
static std::int64_t OfPlayer(ItemTypeEnum type)
{
    const PackItemData* const pack = WorldInfoMgr::data().packData.GetPackDataByIndex(Define::PLAYER_ROLE_ID);
    return pack ? pack->GetItemCurrent(type) : 0;
}

static Ref<GamingPanel> Seen()
{
    const auto panel = UIMgr::S().FindPanel<GamingPanel>(UIID::GamingPanel);
    return panel && panel->object().layerNumber() != LayerDefine::LAYER_HIDE_UI ? panel : nullptr;
}

Ref<SceneObject> GamingPanel::trsFlyCoin()
{
    const auto panel = Seen();
    return panel ? panel->m_ItemCoins->TransIcon() : nullptr;
}

Ref<SceneObject> GamingPanel::trsFlyGem()
{
    const auto panel = Seen();
    return panel ? panel->m_ItemGems->TransIcon() : nullptr;
}

Ref<SceneObject> GamingPanel::trsFlyTicket()
{
    const auto panel = Seen();
    return panel ? panel->m_ItemTickets->TransIcon() : nullptr;
}

void GamingPanel::OnUIInit()
{
    m_BtnSetting->onClick.Add([] { UIMgr::S().OpenPanel(UIID::SettingPanel); });
    m_ZoomItem->onClick.Add({this, &GamingPanel::OnClickZoom});
}

void GamingPanel::OnOpen() { RegisterEvent(EventID::OnPackItemStack, &GamingPanel::OnPackItemStack); }

void GamingPanel::OnPanelOpen(const Args&)
{
    m_ItemCoins->SetValue(OfPlayer(ItemTypeEnum::Coin));
    m_ItemGems->SetValue(OfPlayer(ItemTypeEnum::Gem));
    m_ItemTickets->SetValue(OfPlayer(ItemTypeEnum::AdTicket));
}

void GamingPanel::OnPackItemStack(const Args& args) // pack, item type, count
{
    if (!args.isFor(Define::PLAYER_ROLE_ID, 3))
        return;
    const auto type = args.Enum<ItemTypeEnum>(1);
    if (type == ItemTypeEnum::Coin) {
        m_ItemCoins->SetValue(OfPlayer(type));
        m_ItemCoins->DoAnim();
    } else if (type == ItemTypeEnum::Gem) {
        m_ItemGems->SetValue(OfPlayer(type));
        m_ItemGems->DoTxtAnim();
    } else if (type == ItemTypeEnum::AdTicket) {
        m_ItemTickets->SetValue(OfPlayer(type));
    }
}

void GamingPanel::OnClickZoom()
{
    GameCamMgr::S().SwitchDis();
    const bool isFar = GameCamMgr::S().zoomIndex() == 1;
    m_ZoomItem->object().Find<engine::Image>()->SetSprite(FindSprite(isFar ? "Hud_ZoomIn" : "Hud_ZoomOut"));
}
} // namespace game
