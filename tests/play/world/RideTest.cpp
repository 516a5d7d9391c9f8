#include <gtest/gtest.h>

#include "engine/platform/Keys.h"
#include "framework/core/EventSystem.h"
#include "framework/ui/UIMgr.h"
#include "game/buildings/FarmMgr.h"
#include "game/ids/events/People.h"
#include "game/ids/panels/Goals.h"
#include "game/people/PlayerCtrller.h"
#include "game/records/PackMgr.h"
#include "tests/TestWorld.h"

using namespace game;

TEST(RideTest, PlayerRidesOutsideTheHarbourWithFreeHands)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        RoleWorkerCtrller& player = *FarmMgr::S().player();
        const float walkingSpeed = player.maxSpeed();
        for (int i = 0; i < 6; ++i)
            PackMgr::S().AddPlayerItem({RoleId::PLAYER, ItemTypeEnum::Log, 0});
        TestWorld::WalkTo({30, 0, -3});
        Send(Events::OnPlayerRide, true);
        EXPECT_TRUE(player.isRiding());
        EXPECT_FLOAT_EQ(player.maxSpeed(), walkingSpeed + 4);
        TestWorld::Run(0.6);
        TestWorld::Show("ride");
        TestWorld::WalkTo({44, 0, -3});
        Send(Events::OnRoleChangeState, player.entityID(), false, RoleStateEnum::Digging);
        EXPECT_FALSE(player.isRiding()) << "must not ride while working";
        Send(Events::OnRoleChangeState, player.entityID(), false, RoleStateEnum::Idle);
        EXPECT_TRUE(player.isRiding());
        Send(Events::OnRoleChangeState, player.entityID(), true, RoleStateEnum::Sitting);
        EXPECT_FALSE(player.isRiding()) << "must not ride while sitting";
        Send(Events::OnRoleChangeState, player.entityID(), true, RoleStateEnum::Idle);
        EXPECT_TRUE(player.isRiding());
        TestWorld::WalkTo({6, 0, 0});
        EXPECT_FALSE(player.isRiding()) << "must not ride in the harbour";
        EXPECT_FLOAT_EQ(player.maxSpeed(), walkingSpeed);
        const Ref<SceneObject> load = player.object().FindChild("virtualPoint");
        ASSERT_TRUE(load && load->isActiveInScene());
        EXPECT_EQ(load->childCount(), 6) << "the load should be on the player's back again";
        TestWorld::Show("on_foot");
    });
}

TEST(RideTest, FunctionKeysEndTheRideAndOpenTheClubsOffer)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        TestWorld::WalkTo({30, 0, -3});
        Send(Events::OnPlayerRide, true);
        for (const int key : {engine::Keys::F5, engine::Keys::F6}) {
            engine::Keys::Press(key);
            TestWorld::Run(0.1);
            engine::Keys::Release(key);
            TestWorld::Run(0.1);
        }
        EXPECT_FALSE(FarmMgr::S().player()->isRiding());
        EXPECT_TRUE(UIMgr::S().FindPanel(Panels::PromotionVipPanel));
    });
}
