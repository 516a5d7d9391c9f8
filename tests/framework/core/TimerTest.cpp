#include "framework/core/Timer.h"

#include <limits>

#include <gmock/gmock.h>

#include "framework/core/ThreadMgr.h"
#include "tests/framework/core/CoreTest.h"

namespace game {
namespace {
using testing::ElementsAre, testing::IsEmpty;

class Cook : public Object {
public:
    void Stir(int count) { Write("stir " + std::to_string(count)); }
};

class TimerTest : public CoreTest {
protected:
    Cook cook;
};
} // namespace

TEST_F(TimerTest, TimersFollowTheirOwnClocks)
{
    int counts[3] = {};
    const auto count = [&counts](int clock) { return [&counts, clock] { ++counts[clock]; }; };
    Timer::S().Post2Really({&cook, count(0)}, 0.1f, -1);
    Timer::S().Post2Scale({&cook, count(1)}, 0.1f, -1);
    Timer::S().Post2UnStop({&cook, count(2)}, 0.1f, -1);
    const auto CountsAfter = [&counts](float timeScale) {
        Clock::SetTimeScale(timeScale);
        std::ranges::fill(counts, 0);
        RunFrames(360);
        return std::vector(counts, counts + 3);
    };
    EXPECT_THAT(CountsAfter(1), ElementsAre(60, 60, 60));
    EXPECT_THAT(CountsAfter(0), ElementsAre(60, 0, 60));
    EXPECT_THAT(CountsAfter(2), ElementsAre(60, 120, 60));
}

TEST_F(TimerTest, CallbackMayCancelTimersOrDestroyItsOwner)
{
    const int soup = Timer::S().Post2Scale({&cook, &Cook::Stir}, 0.5f, 3);
    PassSeconds(2);
    EXPECT_THAT(TakeEvents(), ElementsAre("stir 1", "stir 2", "stir 3"));
    EXPECT_FALSE(Timer::S().Cancel(soup));

    const int stew = Timer::S().Post2Scale({&cook, &Cook::Stir}, 0.5f, -1);
    int timer = 0;
    timer = Timer::S().Post2Scale({&cook,
                                   [&](int count) {
                                       Write("enough");
                                       Timer::S().Cancel(count == 2 ? timer : 0);
                                       Timer::S().Cancel(count == 2 ? stew : 0);
                                       throw std::runtime_error("burnt"); // doesn't stop the timer
                                   }},
                                  0.6f, -1);
    PassSeconds(3);
    EXPECT_THAT(TakeEvents(), ElementsAre("stir 1", "enough", "stir 2", "enough"));

    Timer::S().Post2Scale({&cook, &Cook::Stir}, 0.1f, -1);
    Timer::S().Post2Scale({&cook, [] { Timer::S().ResetMgr(); }}, 0.3f, -1);
    PassSeconds(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("stir 1", "stir 2"));

    auto guest = std::make_unique<Cook>();
    Timer::S().Post2Scale({guest.get(), &Cook::Stir}, 0.1f, -1);
    Timer::S().Post2Scale({&cook, [&guest] { guest = nullptr; }}, 0.3f);
    PassSeconds(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("stir 1", "stir 2"));
}

TEST_F(TimerTest, HugeDelaysDontOverflow)
{
    for (const float delay : {9.3e12f, 3e38f, std::numeric_limits<float>::infinity()})
        Timer::S().Post2Scale({&cook, &Cook::Stir}, delay, 3);
    PassSeconds(2);
    EXPECT_THAT(TakeEvents(), IsEmpty());
}

TEST_F(TimerTest, NewDayFiresOnceAndDatedTimerOnTime)
{
    Clock::Restart(DateTime::Of(2026, 12, 31, 23, 58, 30));
    const auto fireworks = [] { Write("fireworks at " + Clock::now().Text("HH:mm")); };
    Timer::S().Post2Really({&cook, fireworks}, DateTime::Of(2027, 1, 1));
    Listen(Events::OnDateUpdate, &cook, [] { Write("a new day"); });
    PassSeconds(80);
    EXPECT_THAT(TakeEvents(), IsEmpty());
    PassSeconds(300);
    EXPECT_THAT(TakeEvents(), ElementsAre("fireworks at 00:00", "a new day"));
}

TEST_F(TimerTest, ActionsFromThreadsRunNewestFirst)
{
    IThreadHandler& main = ThreadMgr::ResetInstance().mainThread();
    std::thread shop([&main] {
        main.PostAction([] { Write("first"); });
        main.PostAction([&main] {
            main.PostAction([] { Write("later"); });
            throw std::runtime_error("paid once, never again");
        });
        main.PostAction([] { Write("last"); });
    });
    shop.join();
    EXPECT_THAT(TakeEvents(), IsEmpty());
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("last", "first"));
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("later"));
}

TEST_F(TimerTest, WorkThreadReturnsResultToMainThread)
{
    struct Sum : CalculateResultTask {
        using CalculateResultTask::CalculateResultTask;
        bool Execute() override
        {
            sum += ++rounds;
            if (rounds == 10)
                SendResult();
            return rounds == 10;
        }
        void ProcessResult() override { Write("the sum is " + std::to_string(sum)); }
        int rounds = 0, sum = 0;
    };
    ThreadMgr& threads = ThreadMgr::ResetInstance();
    threads.workThread().PostAction([] { throw std::runtime_error("lost its notes"); }); // affects no other task
    threads.workThread().PostTask(std::make_shared<Sum>(threads.mainThread()));
    for (int i = 0; i < 1000 && s_events.empty(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        RunFrames(1);
    }
    EXPECT_THAT(TakeEvents(), ElementsAre("the sum is 55"));
    threads.Stop();
    threads.workThread().PostAction([] { Write("never"); });
}
} // namespace game
