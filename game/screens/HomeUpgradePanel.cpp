#include "game/screens/HomeUpgradePanel.h"

#include "game/ids/Define.h"
#include "game/tables/BuildingTables.h"

namespace game {
void HomeUpgradePanel::OnPanelOpen(const Args&)
{
    if (const TDRoleConf* const player = TDRoleConfTable::Find(Define::PLAYER_ROLE_ID))
        ShowUpgrades({player->packUpId, player->spdUpId, player->toolUpId}, -1);
}
} // namespace game
