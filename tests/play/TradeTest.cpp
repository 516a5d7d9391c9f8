#include <gtest/gtest.h>

#include "game/records/PackMgr.h"
#include "tests/play/Island.h"

using namespace game;

// The first ten minutes: wood is felled, sold, stored and worked on.
TEST(TradeTest, APlayerEarnsHisFirstMill)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        ASSERT_TRUE(FellUntilFull());
        TestWorld::Show("felled");
        SellAndCollect();
        TestWorld::Show("sold");
        EXPECT_EQ(Owned(ItemTypeEnum::Coin), 30) << "15 logs at two coins each";
        EXPECT_TRUE(PayFor(BuildingId(101)));
        TestWorld::Show("store");
        EXPECT_EQ(Owned(ItemTypeEnum::Coin), 15);

        ASSERT_TRUE(FellUntilFull());
        TestWorld::WalkTo(PlaceIn(BuildingId(101), "TriggerEnter"));
        EXPECT_TRUE(TestWorld::RunUntil([] { return Stock(BuildingId(101), ItemTypeEnum::Log) == 15; }, 3));
        TestWorld::Show("stored");

        while (Owned(ItemTypeEnum::Coin) < 60) {
            ASSERT_TRUE(FellUntilFull());
            SellAndCollect();
        }
        EXPECT_TRUE(PayFor(BuildingId(1001)));
        TestWorld::WalkTo(PlaceIn(BuildingId(101), "TriggerExit"));
        EXPECT_TRUE(TestWorld::RunUntil([] { return PackMgr::S().IsPlayerPackFull(); }, 3));
        TestWorld::WalkTo(PlaceIn(BuildingId(1001), "InTrigger"));
        EXPECT_TRUE(TestWorld::RunUntil([] { return PackMgr::S().IsRolePackEmpty(RoleId(1)); }, 3));
        TestWorld::Show("mill");
        EXPECT_TRUE(TestWorld::RunUntil([] { return Stock(BuildingId(1001), ItemTypeEnum::PeeledLog) == 15; }, 50));
        TestWorld::WalkTo(PlaceIn(BuildingId(1001), "OutTrigger"));
        EXPECT_TRUE(TestWorld::RunUntil([] { return PackMgr::S().IsPlayerPackFull(); }, 3));
        const std::int64_t before = Owned(ItemTypeEnum::Coin);
        SellAndCollect();
        EXPECT_EQ(Owned(ItemTypeEnum::Coin), before + 90) << "15 peeled logs at six coins each";
    });
}
