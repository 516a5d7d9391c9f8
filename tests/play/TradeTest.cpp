#include <gtest/gtest.h>

#include "engine/scene/Scene.h"
#include "game/core/FarmMgr.h"
#include "game/core/PackMgr.h"
#include "game/core/WorldInfoMgr.h"
#include "game/production/BuildingCtrller.h"
#include "tests/TestWorld.h"

using namespace game;

namespace {
const SceneObject& Building(int id) { return *engine::Scene::Find(Format("Building_{0}", id)); }
Vec3 PlaceIn(int building, std::string_view part) { return Building(building).FindChild(part)->position(); }
std::int64_t Owned(ItemTypeEnum type) { return PackMgr::S().GetPlayerPackItemCurrent(type); }
bool isOpen(int building) { return bool(FarmMgr::S().GetAcitveBuilding(building)); }

int Stock(int building, ItemTypeEnum type)
{
    const WarehouseItemData* const stock = WorldInfoMgr::data().warehouseData.GetHouseItemData(building, type);
    return stock ? stock->count() : 0;
}

bool FellUntilFull()
{
    for (int i = 0; i < 20 && !PackMgr::S().IsPlayerPackFull(); ++i) {
        TestWorld::WalkTo(Building(1).Child(Format("Tree_{0}", i))->position() + Vec3(0.5f, 0, -1));
        TestWorld::RunUntil([] { return PackMgr::S().IsPlayerPackFull(); }, 4);
    }
    return PackMgr::S().IsPlayerPackFull();
}

void SellAndCollect()
{
    TestWorld::WalkTo(PlaceIn(10001, "TriggerIn"));
    TestWorld::RunUntil([] { return PackMgr::S().IsRolePackEmpty(1); }, 5);
    TestWorld::Run(0.5);
    TestWorld::WalkTo(PlaceIn(10001, "MoneyTrigger"));
}

bool Open(int building)
{
    TestWorld::WalkTo(PlaceIn(building, "m_TrsLockBuild") + Vec3(0, 0, -3.1f));
    return TestWorld::RunUntil([building] { return isOpen(building); }, 6);
}
} // namespace

// The first ten minutes: wood is felled, sold, stored and worked on.
TEST(TradeTest, APlayerEarnsHisFirstMill)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        ASSERT_TRUE(FellUntilFull());
        TestWorld::Show("felled");
        SellAndCollect();
        TestWorld::Show("sold");
        EXPECT_EQ(Owned(ItemTypeEnum::Coin), 20) << "ten logs at two coins each";
        EXPECT_TRUE(Open(101));
        TestWorld::Show("store");
        EXPECT_EQ(Owned(ItemTypeEnum::Coin), 0);

        ASSERT_TRUE(FellUntilFull());
        TestWorld::WalkTo(PlaceIn(101, "TriggerEnter"));
        EXPECT_TRUE(TestWorld::RunUntil([] { return Stock(101, ItemTypeEnum::OreCoal) == 10; }, 3));
        TestWorld::Show("stored");

        while (Owned(ItemTypeEnum::Coin) < 60) {
            ASSERT_TRUE(FellUntilFull());
            SellAndCollect();
        }
        EXPECT_TRUE(Open(1001));
        TestWorld::WalkTo(PlaceIn(101, "TriggerExit"));
        EXPECT_TRUE(TestWorld::RunUntil([] { return PackMgr::S().IsPlayerPackFull(); }, 3));
        TestWorld::WalkTo(PlaceIn(1001, "InTrigger"));
        EXPECT_TRUE(TestWorld::RunUntil([] { return PackMgr::S().IsRolePackEmpty(1); }, 3));
        TestWorld::Show("mill");
        EXPECT_TRUE(TestWorld::RunUntil([] { return Stock(1001, ItemTypeEnum::OreCoal1) == 10; }, 35));
        TestWorld::WalkTo(PlaceIn(1001, "OutTrigger"));
        EXPECT_TRUE(TestWorld::RunUntil([] { return PackMgr::S().IsPlayerPackFull(); }, 3));
        SellAndCollect();
        EXPECT_EQ(Owned(ItemTypeEnum::Coin), 60) << "ten peeled logs at six coins each";
    });
}
