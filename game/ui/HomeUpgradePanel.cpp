#include "game/ui/HomeUpgradePanel.h"

#include "game/core/Define.h"
#include "game/core/EventID.h"
#include "game/tables/BuildingTables.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
void HomeUpgradePanel::OnUIInit() { m_BtnClose->onClick.Add({this, &HomeUpgradePanel::HideSelfWithAnim}); }

void HomeUpgradePanel::OnOpen()
{
    for (const EventID change : {EventID::OnUpgradeInfo, EventID::OnPackItemStack, EventID::OnFreqAdLocked})
        RegisterEvent(change, &HomeUpgradePanel::OnUpgradeItems);
}

void HomeUpgradePanel::OnPanelOpen(const Args&)
{
    OpenDependPanel(EngineUI::MaskPanel, -1);
    if (const TDRoleConf* const player = TDRoleConfTable::Find(Define::PLAYER_ROLE_ID)) {
        const int upgrades[] = {player->packUpId, player->spdUpId, player->toolUpId};
        for (std::size_t i = 0; i < m_Items.size(); ++i)
            m_Items[i]->SetInfo(upgrades[i]);
    }
    DataAnalysisMgr::S().ResetEventMap().AddEventParam("p_building_id", -1);
    DataAnalysisMgr::S().CustomEventDic(Define::EVENT_UPGRADE_OPEN, DAPE::ThinkingData);
}

void HomeUpgradePanel::OnUpgradeItems()
{
    for (const Ref<UpgradePanelItem>& item : m_Items)
        item->ShowUpgradeInfo();
}

BackKeyCodeResult HomeUpgradePanel::OnBackKeyDown()
{
    HideSelfWithAnim();
    return BackKeyCodeResult::PROCESS_AND_BLOCK;
}
} // namespace game
