#include <gtest/gtest.h>

#include "engine/scene/Frame.h"
#include "game/adverts/AdsPlayMgr.h"
#include "game/records/WorldInfoMgr.h"
#include "tests/play/Fidget.h"
#include "tests/play/Island.h"
#include "tests/play/Memory.h"

using namespace game;

namespace {
// What he has when he begins, by chance.
void Prepare(Dice& dice)
{
    if (dice.isOneOf(3)) {
        RunCommand("unlock all");
        TestWorld::Run(1);
        RunCommand("upgrade all");
        for (GuideMissionRecord& goal : WorldInfoMgr::data().guideMissionData->lstRecords)
            goal.isFinish = true; // dozens would be celebrated, one after the other
    } else if (!dice.isOneOf(3)) {
        BuildEvening();
    }
    if (dice.isOneOf(3))
        Give(9, ItemTypeEnum::AdTicket);
    AdsPlayMgr::S().SetNoAllAdsMode(dice.isOneOf(5));
}
} // namespace

class AnyDayTest : public testing::TestWithParam<int> {}; // by island

TEST_P(AnyDayTest, WhoeverTapsOnEverythingPaysWhatHeSawOnceAndWalksOn)
{
    const std::uint32_t seed = Dice::Seed();
    SCOPED_TRACE(Format("DICE={0}", seed));
    TestWorld::Play([seed] {
        ASSERT_TRUE(TestWorld::Enter());
        RunCommand(Format("map {0}", GetParam()));
        TestWorld::Run(1);
        ASSERT_TRUE(TestWorld::RunUntil(&canWalk, 20));
        Dice dice(seed);
        Prepare(dice);
        Fidget fidget(seed);
        const double begin = engine::Clock::unscaled(), seconds = Dice::SecondsToPlay(200);
        std::size_t before = 0;
        while (engine::Clock::unscaled() < begin + seconds && !HasFailure()) {
            if (before == 0 && engine::Clock::unscaled() > begin + seconds / 2)
                before = MemoryInUse(); // by now he has seen most
            fidget.PlayARound();
        }
        constexpr std::size_t ROOM = 4 << 20;
        EXPECT_TRUE(HasFailure() || MemoryInUse() < before + ROOM) << MemoryInUse() - before;
    });
}
INSTANTIATE_TEST_SUITE_P(Island, AnyDayTest, testing::Range(1, 4));
