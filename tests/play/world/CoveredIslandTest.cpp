// Checks the island while a panel or an ad covers it.
#include <gtest/gtest.h>

#include "framework/ui/UIMgr.h"
#include "game/ads/AdsPlayMgr.h"
#include "game/ids/panels/Shop.h"
#include "services/ads/SDKUI.h"
#include "tests/play/Island.h"

using namespace game;

static std::pair<std::int64_t, std::int64_t> Held() { return {Owned(ItemTypeEnum::Coin), Owned(ItemTypeEnum::Log)}; }

static void ExpectNothingTaken(const std::function<void()>& lookAway, const std::function<void()>& lookBack)
{
    lookAway();
    TestWorld::Run(0.1);
    const auto before = Held();
    TestWorld::Run(4);
    EXPECT_EQ(Held(), before);
    lookBack();
    EXPECT_TRUE(TestWorld::RunUntil([before] { return Held() != before; }, 5))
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
        for (const int building : {101, 1001})
            Unlock(BuildingId(building));
        TestWorld::Run(8); // the camera shows what comes next
        Give(1'000'000, ItemTypeEnum::Coin);
        struct Case {
            const char* where;
            BuildingId building;
            const char* zone;
            bool isWithGoods;
        };
        for (const Case& place : {Case{"a frame", BuildingId(1021), "Zone", false},
                                  {"the recycling corner", BuildingId(9002), "TriggerFunc", true}}) {
            SCOPED_TRACE(place.where);
            ASSERT_TRUE(!place.isWithGoods || FellUntilFull());
            ASSERT_TRUE(TestWorld::WalkTo(PlaceIn(place.building, place.zone)));
            ExpectNothingTaken(openShop, closeShop);
        }
        TestWorld::WalkTo(PlaceIn(BuildingId(201), "Zone"));
        ExpectNothingTaken(beginAd, WatchAd);
    });
}
