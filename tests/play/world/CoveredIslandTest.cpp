#include <gtest/gtest.h>

#include "framework/ui/UIMgr.h"
#include "game/ads/AdsPlayMgr.h"
#include "game/ids/panels/Shop.h"
#include "services/ads/SDKUI.h"
#include "tests/play/Island.h"

using namespace game;

static std::pair<std::int64_t, std::int64_t> Possessions()
{
    return {Owned(ItemTypeEnum::Coin), Owned(ItemTypeEnum::Log)};
}

static void ExpectNothingTaken(const std::function<void()>& cover, const std::function<void()>& uncover)
{
    cover();
    TestWorld::Run(0.1);
    const auto before = Possessions();
    TestWorld::Run(4);
    EXPECT_EQ(Possessions(), before);
    uncover();
    EXPECT_TRUE(TestWorld::RunUntil([before] { return Possessions() != before; }, 5))
        << "should continue once the island is visible";
}

TEST(CoveredIslandTest, NothingIsTakenWhileTheIslandIsCovered)
{
    const auto openShop = [] { UIMgr::S().OpenPanel(Panels::ShopPanel); };
    const auto closeShop = [] { UIMgr::S().ClosePanelAsUIID(Panels::ShopPanel); };
    const auto beginAd = [] {
        AdsPlayMgr::S().PlayRewardAd("Test", {});
        TestWorld::Run(0.5);
        ASSERT_TRUE(isOpen(Panels::AdCardPanel));
    };
    TestWorld::Play([&] {
        ASSERT_TRUE(TestWorld::Enter());
        for (const BuildingId building : {BuildingId::LOG_STORE, BuildingId::PEELING_MILL})
            Unlock(building);
        TestWorld::Run(8); // the camera shows what comes next
        Give(1'000'000, ItemTypeEnum::Coin);
        struct Case {
            const char* name;
            BuildingId building;
            const char* zone;
            bool takesGoods;
        };
        for (const Case& pad : {Case{"a building's pad", BuildingId(1021), "Zone", false},
                                {"the recycling corner", BuildingId(9002), "TriggerFunc", true}}) {
            SCOPED_TRACE(pad.name);
            ASSERT_TRUE(!pad.takesGoods || FellUntilFull());
            ASSERT_TRUE(TestWorld::WalkTo(PlaceIn(pad.building, pad.zone)));
            ExpectNothingTaken(openShop, closeShop);
        }
        TestWorld::WalkTo(PlaceIn(BuildingId::ROCK_STORE, "Zone"));
        ExpectNothingTaken(beginAd, WatchAd);
    });
}
