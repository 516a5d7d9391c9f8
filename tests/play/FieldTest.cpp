#include <gtest/gtest.h>

#include "engine/scene/Scene.h"
#include "game/buildings/FarmMgr.h"
#include "game/fields/SoilBuildingCtrller.h"
#include "game/people/PlayerCtrller.h"
#include "game/records/WorldInfoMgr.h"
#include "tests/TestWorld.h"

using namespace game;

namespace {
constexpr BuildingId WHEAT{7001};

auto PlotsThatAre(SoilState state)
{
    return std::ranges::count(WorldInfoMgr::data().buildingData.GetBuildingSoilData(WHEAT).lstPieceData, int(state),
                              &SoilPieceData::soilState);
}
auto BarePlots() { return PlotsThatAre(SoilState::CanSeed); }
auto RipePlots() { return PlotsThatAre(SoilState::Growned); }
} // namespace

TEST(FieldTest, WhoWalksThroughAFieldCutsItAndItGrowsAgain)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        const Vec3 field = engine::Scene::Find("Field_wheat")->position();
        const RoleWorkerCtrller& player = *FarmMgr::S().player();
        TestWorld::WalkTo(field + Vec3(0, 0, 4));
        EXPECT_EQ(BarePlots(), 0);
        TestWorld::WalkTo(field);
        EXPECT_GE(BarePlots(), 3);
        EXPECT_EQ(player.curStateUpper(), RoleStateEnum::Harvesting);
        TestWorld::Show("harvest");
        TestWorld::Run(1.2);
        EXPECT_EQ(player.curStateUpper(), RoleStateEnum::Idle);
        TestWorld::Show("harvested");
        TestWorld::WalkTo(field + Vec3(0, 0, 4));
        EXPECT_TRUE(TestWorld::RunUntil([] { return RipePlots() == 16; }, 14)) << "all that is bare grows at once";
        TestWorld::Show("regrown");
        TestWorld::WalkTo(field);
        EXPECT_GE(BarePlots(), 3);
    });
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        EXPECT_GE(BarePlots(), 3) << "saved";
        EXPECT_TRUE(TestWorld::RunUntil([] { return BarePlots() == 0; }, 13));
    });
}
