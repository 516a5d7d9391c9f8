#include "game/screens/HomeUpgradePanel.h"

#include <algorithm>

#include "game/tables/BuildingTables.h"
#include "game/upgrades/UpgradeHandler.h"

namespace game {
void HomeUpgradePanelItem::ShowUpgradeInfo()
{
    constexpr float SPACE = 252, GAP = 5, WIDEST = 44, HEIGHT = 26;
    UpgradePanelItem::ShowUpgradeInfo();
    if (!m_Handler)
        return;
    const int levels = m_Handler->levelMax();
    const float width = std::min(WIDEST, (SPACE - GAP * float(levels - 1)) / float(levels));
    for (std::size_t i = 0; i < m_LstImgLvParent.size(); ++i) {
        m_LstImgLvParent[i]->object().SetActive(int(i) < levels);
        m_LstImgLvParent[i]->SetSize({width, HEIGHT});
        m_LstImgLv[i]->SetActive(int(i) < m_Handler->curLevel());
    }
}

void HomeUpgradePanel::OnPanelOpen()
{
    if (const TDRoleConf* const player = TDRoleConfTable::Find(RoleId::PLAYER))
        ShowUpgrades({player->packUpId, player->spdUpId, player->toolUpId}, BuildingId::NONE);
}
} // namespace game
