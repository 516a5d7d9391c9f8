#include "framework/core/Timer.h"

#include <limits>

#include <gmock/gmock.h>

#include "framework/core/ThreadMgr.h"
#include "tests/framework/core/CoreTest.h"

namespace game {
namespace {
using testing::ElementsAre, testing::IsEmpty;

class TimerOwner : public Object {
public:
    void OnTimer(int count) { Write("call " + std::to_string(count)); }
};

class TimerTest : public CoreTest {
protected:
    TimerOwner owner;
};
} // namespace

TEST_F(TimerTest, TimersFollowTheirOwnClocks)
{
    int counts[3] = {};
    const auto count = [&counts](int clock) { return [&counts, clock] { ++counts[clock]; }; };
    Timer::S().Post2Really({&owner, count(0)}, 0.1f, -1);
    Timer::S().Post2Scale({&owner, count(1)}, 0.1f, -1);
    Timer::S().Post2UnStop({&owner, count(2)}, 0.1f, -1);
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
    const int id = Timer::S().Post2Scale({&owner, &TimerOwner::OnTimer}, 0.5f, 3);
    PassSeconds(2);
    EXPECT_THAT(TakeEvents(), ElementsAre("call 1", "call 2", "call 3"));
    EXPECT_FALSE(Timer::S().Cancel(id));

    const int endless = Timer::S().Post2Scale({&owner, &TimerOwner::OnTimer}, 0.5f, -1);
    int self = 0;
    self = Timer::S().Post2Scale({&owner,
                                  [&](int count) {
                                      Write("other");
                                      Timer::S().Cancel(count == 2 ? self : 0);
                                      Timer::S().Cancel(count == 2 ? endless : 0);
                                      throw std::runtime_error("a fault"); // doesn't stop the timer
                                  }},
                                 0.6f, -1);
    PassSeconds(3);
    EXPECT_THAT(TakeEvents(), ElementsAre("call 1", "other", "call 2", "other"));

    Timer::S().Post2Scale({&owner, &TimerOwner::OnTimer}, 0.1f, -1);
    Timer::S().Post2Scale({&owner, [] { Timer::S().ResetMgr(); }}, 0.3f, -1);
    PassSeconds(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("call 1", "call 2"));

    auto destroyed = std::make_unique<TimerOwner>();
    Timer::S().Post2Scale({destroyed.get(), &TimerOwner::OnTimer}, 0.1f, -1);
    Timer::S().Post2Scale({&owner, [&destroyed] { destroyed = nullptr; }}, 0.3f);
    PassSeconds(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("call 1", "call 2"));
}

TEST_F(TimerTest, HugeDelaysDontOverflow)
{
    for (const float delay : {9.3e12f, 3e38f, std::numeric_limits<float>::infinity()})
        Timer::S().Post2Scale({&owner, &TimerOwner::OnTimer}, delay, 3);
    PassSeconds(2);
    EXPECT_THAT(TakeEvents(), IsEmpty());
}

TEST_F(TimerTest, NewDayFiresOnceAndDatedTimerOnTime)
{
    Clock::Restart(DateTime::Of(2026, 12, 31, 23, 58, 30));
    const auto onTime = [] { Write("timer at " + Clock::now().Text("HH:mm")); };
    Timer::S().Post2Really({&owner, onTime}, DateTime::Of(2027, 1, 1));
    Listen(Events::OnDateUpdate, &owner, [] { Write("a new day"); });
    PassSeconds(80);
    EXPECT_THAT(TakeEvents(), IsEmpty());
    PassSeconds(300);
    EXPECT_THAT(TakeEvents(), ElementsAre("timer at 00:00", "a new day"));
}

TEST_F(TimerTest, ActionsFromThreadsRunNewestFirst)
{
    IThreadHandler& main = ThreadMgr::ResetInstance().mainThread();
    std::thread thread([&main] {
        main.PostAction([] { Write("first"); });
        main.PostAction([&main] {
            main.PostAction([] { Write("later"); });
            throw std::runtime_error("a fault");
        });
        main.PostAction([] { Write("last"); });
    });
    thread.join();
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
    threads.workThread().PostAction([] { throw std::runtime_error("a fault"); }); // affects no other task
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
