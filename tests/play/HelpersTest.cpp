#include <gtest/gtest.h>

#include "framework/core/EventSystem.h"
#include "game/buildings/BuildingCtrller.h"
#include "game/buildings/FarmMgr.h"
#include "game/ids/EventID.h"
#include "game/people/EmployeeMgr.h"
#include "game/records/PackMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "game/upgrades/UpgradeHandler.h"
#include "tests/play/Island.h"

using namespace game;

namespace {
void Buy(int upgrade) { WorldInfoMgr::data().upgradeData.GetUpgradeItem(upgrade)->Upgrade(false, false); }
} // namespace

TEST(HelpersTest, HelpersBringWoodAndWorkItWithoutThePlayer)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        Give(100000, ItemTypeEnum::Coin);
        ASSERT_TRUE(Unlock(101) && Unlock(1001) && Unlock(1021));
        Buy(1011);
        EXPECT_TRUE(TestWorld::RunUntil([] { return Stock(101, ItemTypeEnum::OreCoal) > 0; }, 60));
        for (const int helper : {1002, 10211})
            Buy(helper);
        EXPECT_TRUE(TestWorld::RunUntil([] { return Stock(1021, ItemTypeEnum::OreCoal2) >= 3; }, 400));
        EXPECT_EQ(EmployeeMgr::S().GetBuildingWorkers(101).size(), 1);
    });
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        EXPECT_EQ(EmployeeMgr::S().GetBuildingWorkers(101).size(), 1) << "hired for good";
        EXPECT_GE(Stock(1021, ItemTypeEnum::OreCoal2), 3);
    });
}

TEST(HelpersTest, ALoaderBringsChairsToTheBoat)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        for (const int building : {101, 1001, 1021, 1041, 1061, 11041})
            ASSERT_TRUE(Unlock(building)) << building;
        WarehouseItemData& chairs = *WorldInfoMgr::data().warehouseData.GetHouseItemData(1061, ItemTypeEnum::OreCoal4);
        for (int i = 0; i < 10; ++i)
            chairs.AddItem(ItemTypeEnum::OreCoal4, 0);
        const BuildingMoneyItem& quay = WorldInfoMgr::data().buildingMoneyData.AddNewMoneyItem(10041);
        EXPECT_TRUE(TestWorld::RunUntil([&quay] { return quay.money > 0; }, 60));
    });
}
