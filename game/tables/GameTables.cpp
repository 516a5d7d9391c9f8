#include "game/tables/GameTables.h"

#include "game/tables/BattleTables.h"
#include "game/tables/BuildingTables.h"
#include "game/tables/GuideTables.h"
#include "game/tables/ItemTables.h"
#include "game/tables/LevelTables.h"
#include "game/tables/ShopTables.h"
#include "game/tables/TownTables.h"
#include "game/tables/UnusedTables.h"
#include "game/tables/UpgradeTables.h"
#include "services/ads/AdTables.h"
#include "services/sdk/AppConfigTable.h"
#include "services/sdk/RemoteConfigTable.h"
#include "services/sdk/SocialAdapter.h"

namespace game {
template <class... Tables> static std::vector<TDTableMetaData> MetaOf() { return {Tables::metaData()...}; }

const std::vector<TDTableMetaData>& GameTables()
{
    static const auto all =
        MetaOf<TDBackpackConfTable, TDFactoryConfTable, TDItemConfTable, TDMissionConfTable, TDMoveSpdConfTable,
               TDProdSpdConfTable, TDRoleWorkerConfTable, TDTruckIncomeConfTable, TDProdIncomeConfTable,
               TDRoleConfTable, TDUpgradeConfTable, TDWarehouseConfTable, TDStoreConfTable, TDWorkerToolConfTable,
               TDWorkerCountConfTable, TDVehicleConfTable, TDManagerConfTable, TDUnlockProcessConfTable,
               TDGuideMissionTable, TDBoatConfTable, TDShopConfTable, TDItemPriceConfTable, TDItemPriceUpgradeConfTable,
               TDBattleChestConfTable, TDBattleLevelConfTable, TDBattleEquipUnlockConfTable,
               TDBattleEquipQualityConfTable, TDBattleEquipAttrConfTable, TDBattlePlayerExpConfTable,
               TDBattleRankRewardConfTable, TDBattleRankLstConfTable, TDHometownConfTable, TDRemoteConfigTable,
               TDAdConfigTable, TDAdPlacementTable, TDAdSceneConfigTable, TDAdNativeViewTable, TDAppConfigTable,
               TDSocialAdapterTable, TDGuideTable, TDGuideStepTable>();
    return all;
}

void LoadGameTables(const std::function<std::string(std::string_view)>& text)
{
    for (const TDTableMetaData& table : GameTables())
        table.onParse(text(table.tableName), TableOrigin::Packed)();
}
} // namespace game
