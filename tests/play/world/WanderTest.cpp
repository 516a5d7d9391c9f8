#include <algorithm>
#include <cstdlib>

#include <gtest/gtest.h>

#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Window.h"
#include "engine/scene/Frame.h"
#include "engine/ui/Joystick.h"
#include "framework/core/RandomHelper.h"
#include "framework/ui/UIMgr.h"
#include "game/buildings/FarmMgr.h"
#include "game/buildings/IslandPlan.h"
#include "game/ids/panels/Gifts.h"
#include "game/ids/panels/Menu.h"
#include "game/roles/RoleWorkerCtrller.h"
#include "tests/Named.h"
#include "tests/play/Island.h"
#include "tests/play/MemoryInUse.h"

using namespace game;
using engine::Frame, engine::StickInput, engine::Window;

// A random action, followed by three seconds of play.
static void DoRandomAction()
{
    switch (RandomHelper::Range(0, 12)) {
    case 0: Zoom(); break;
    case 1:
        OpenFromMenu("m_BtnSetting");
        TestWorld::Run(1);
        if (isOpen(Panels::SettingPanel)) // unless another dialog has opened
            TestWorld::Click("SettingPanel/m_Bg/m_BtnClose");
        break;
    case 2:
        Frame::SendPause(true);
        Frame::SendPause(false);
        break;
    case 3: Frame::SendFocus(RandomHelper::Range(0, 2) == 1); break;
    case 4: Window::SetSize(RandomHelper::Range(300, 2000), RandomHelper::Range(600, 2000)); break;
    case 5: StickInput::Release(StickInput::MOVEMENT); break;
    default:
        const float angle = RandomHelper::Range(0.0f, 6.28f);
        StickInput::Push(StickInput::MOVEMENT, {std::sin(angle), std::cos(angle)});
    }
    TestWorld::Run(3);
    for (const Panel<>& offer : {Panels::BigMoneyPanel, Panels::SignPanel})
        UIMgr::S().ClosePanelAsUIID(offer);
}

// With TIDEWOOD_WANDER_SEED=7, the player takes a different walk.
static void ApplySeed()
{
    if (const char* const seed = std::getenv("TIDEWOOD_WANDER_SEED"))
        RandomHelper::seed = std::atoi(seed);
}

// Whether the player is inside the island's edge. If no path leads all the way to the player, at least one of its
// points must be visible from there without an edge in between. Sitting players are exempt, since a bench may stand
// with its back to the edge.
static bool isOnLand(const RoleWorkerCtrller& player)
{
    const Vec3 knee = player.position() + Vec3(0, 0.5f, 0);
    const engine::Path path = engine::Navigation::FindPath(IslandPlan::Current()->entrance(), player.position());
    if (!path.isPartial || player.curStateMain() == RoleStateEnum::Sitting)
        return !path.points.empty();
    return std::ranges::any_of(path.points, [&](Vec3 reached) {
        const Vec3 toPath = reached - player.position();
        const std::optional<engine::Hit> first =
            engine::CastRay(knee, toPath, glm::length(toPath), std::vector<std::string>{"Building"});
        return !first || first->collider->object().parent()->name() != "Edge";
    });
}

class WanderTest : public testing::TestWithParam<int> {}; // by island

TEST_P(WanderTest, RandomWalkingNeverFailsLeaksOrLeavesTheIsland)
{
    TestWorld::Play([] {
        ASSERT_TRUE(TestWorld::Enter());
        if (GetParam() > 1) {
            RunCommand(Format("map {0}", GetParam()));
            TestWorld::Run(1);
            ASSERT_TRUE(TestWorld::RunUntil(&canWalk, 10));
        }
        ApplySeed();
        const SceneObject& player = *FarmMgr::S().TrsPlayer();
        Vec3 minimum = player.position(), maximum = minimum;
        std::size_t before = 0;
        for (int i = 0; i < 1200; ++i) {
            DoRandomAction();
            if (i == 300) // everything has been loaded by now
                before = MemoryInUse();
            minimum = glm::min(minimum, player.position());
            maximum = glm::max(maximum, player.position());
            ASSERT_GT(player.position().y, -0.5f) << "fell at " << player.position().x << ", " << player.position().z;
            ASSERT_TRUE(isOnLand(*FarmMgr::S().player()))
                << "left the island at " << player.position().x << ", " << player.position().z;
        }
        constexpr std::size_t TOLERANCE = 1 << 20;
        EXPECT_LT(MemoryInUse(), before + TOLERANCE);
        EXPECT_GT(maximum.x - minimum.x, 20) << "the player is stuck";
        EXPECT_GT(maximum.z - minimum.z, 20) << "the player is stuck";
    });
}
INSTANTIATE_TEST_SUITE_P(Islands, WanderTest, testing::Range(1, 4), BY_ISLAND);
