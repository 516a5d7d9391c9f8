#include <gtest/gtest.h>

#include "engine/scene/Scene.h"
#include "framework/ui/UIMgr.h"
#include "game/core/UIID.h"
#include "game/ui/GamingPanel.h"
#include "game/ui/WorldTopUIPanel.h"
#include "tests/TestWorld.h"

using namespace game;

TEST(HudTest, CoinsFlyToTheirCounterWhileItIsSeen)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        const Ref<SceneObject> above = engine::Scene::Find("WorldTopUIPanel"), counter = GamingPanel::trsFlyCoin();
        ASSERT_TRUE(above && counter);
        WorldTopUIPanel::FlyCoins(counter->position() + Vec3(3, -6, 0));
        EXPECT_EQ(above->childCount(), 20);
        TestWorld::Run(0.5);
        TestWorld::Show("coins");
        TestWorld::Run(0.65);
        for (int i = 0; i < above->childCount(); ++i)
            EXPECT_LT(glm::distance(above->child(i).position(), counter->position()), 0.01f);
        TestWorld::Run(0.3);
        EXPECT_EQ(above->childCount(), 0);

        UIMgr::S().ClosePanelAsUIID(UIID::GamingPanel);
        TestWorld::Run(0.1);
        WorldTopUIPanel::FlyCoins(Vec3(0));
        EXPECT_EQ(above->childCount(), 0);
    });
}
