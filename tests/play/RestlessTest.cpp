#include <cstdlib>
#include <random>

#include <gtest/gtest.h>
#include <malloc.h>
#ifdef __SANITIZE_ADDRESS__
extern "C" std::size_t __sanitizer_get_current_allocated_bytes(); // g++ has no header for it
#endif

#include "engine/platform/Keys.h"
#include "engine/platform/Pointer.h"
#include "engine/platform/Window.h"
#include "engine/scene/Frame.h"
#include "engine/ui/Joystick.h"
#include "framework/core/EventSystem.h"
#include "game/buildings/BuildingCtrller.h"
#include "game/buildings/FarmMgr.h"
#include "game/ids/events/Travel.h"
#include "game/records/WorldInfoMgr.h"
#include "tests/play/Island.h"

using namespace game;
using engine::Frame, engine::Keys, engine::Pointer, engine::Stick, engine::Window;

namespace {
std::size_t MemoryInUse()
{
#ifdef __SANITIZE_ADDRESS__
    return __sanitizer_get_current_allocated_bytes();
#else
    return mallinfo2().uordblks;
#endif
}

// Somebody who touches everything, and cares for nothing.
class Child {
public:
    explicit Child(std::uint32_t seed) : m_dice(seed) {}

    void DoSomething()
    {
        switch (Below(16)) {
        case 0: Drag(); break;
        case 1:
            Frame::SendPause(true);
            Frame::SendPause(false);
            break;
        case 2: Frame::SendFocus(Below(2) == 1); break;
        case 3: Window::SetSize(300 + Below(1700), 600 + Below(1400)); break;
        case 4: PressBack(); break;
        case 5: WalkToSomeBuilding(); break;
        case 6:
        case 7: Stick::Push(Stick::MOVEMENT, {float(Below(200)) / 100 - 1, float(Below(200)) / 100 - 1}); break;
        case 8: Stick::Release(Stick::MOVEMENT); break;
        default: TestWorld::Press(SomePoint());
        }
        TestWorld::Run(float(Below(1000)) / 1000);
    }
private:
    int Below(int end) { return int(m_dice() % std::uint32_t(end)); }
    Vec2 SomePoint() { return {float(Below(int(Window::size().x))), float(Below(int(Window::size().y)))}; }
    void Drag()
    {
        Pointer::Press(SomePoint());
        for (int i = 0; i < 10; ++i) {
            Frame::Run(Frame::STEPPED);
            Pointer::Move(SomePoint());
        }
        Pointer::Release(SomePoint());
    }
    // Twice in a row would end the game.
    void PressBack()
    {
        constexpr double APART = 5;
        if (Clock::unscaled() - std::exchange(m_lastBack, Clock::unscaled()) < APART)
            return;
        Keys::Press(Keys::Escape);
        Frame::Run(Frame::STEPPED);
        Keys::Release(Keys::Escape);
    }
    void WalkToSomeBuilding()
    {
        const auto buildings = FarmMgr::S().TrsWolrd()->FindAllBelow<BuildingCtrller>();
        FarmMgr::S().TrsPlayer()->SetPosition(buildings[std::size_t(Below(int(buildings.size())))]->position());
    }

    std::mt19937 m_dice;
    double m_lastBack = 0;
};

// In game time. RESTLESS_SECONDS=3600 plays an hour on each map.
double SecondsOnEachMap()
{
    const char* const wanted = std::getenv("RESTLESS_SECONDS");
    return wanted ? std::atof(wanted) : 60;
}

void PlayOn(int map)
{
    TestWorld::Play([map] {
        ASSERT_TRUE(TestWorld::Enter());
        for (int i = 0; i < map; ++i) {
            Send(Events::OnMapBtnClick);
            ASSERT_TRUE(TestWorld::RunUntil([i] { return WorldInfoMgr::data().mapData.mapIndex > i; }, 5));
            TestWorld::Run(3);
        }
        Give(1000000, ItemTypeEnum::Coin);
        Give(1000, ItemTypeEnum::Gem);
        Child child(std::uint32_t(map) + 1);
        const double begin = Clock::unscaled(), seconds = SecondsOnEachMap();
        std::size_t before = 0;
        while (Clock::unscaled() < begin + seconds) {
            child.DoSomething();
            if (before == 0 && Clock::unscaled() > begin + seconds / 2)
                before = MemoryInUse(); // by now he has seen most
        }
        constexpr std::size_t ROOM = 4 << 20;
        EXPECT_LT(MemoryInUse(), before + ROOM);
    });
}
} // namespace

TEST(RestlessTest, ChildrensHandsBreakNothingOnTheFirstIsland) { PlayOn(0); }
TEST(RestlessTest, ChildrensHandsBreakNothingOnTheSecondIsland) { PlayOn(1); }
TEST(RestlessTest, ChildrensHandsBreakNothingOnTheThirdIsland) { PlayOn(2); }
