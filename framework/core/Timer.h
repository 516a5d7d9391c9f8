#pragma once
#include <array>
#include <cstdint>
#include <unordered_map>

#include "framework/Engine.h"
#include "framework/core/BinaryHeap.h"
#include "framework/core/Singleton.h"

namespace game {
// Runs callbacks after a delay in seconds: once, several times or, with repeat -1, forever. The callback gets the
// number of the call, starting at 1, and ends with its owner. A delay of 0 means the timer's next pass. When repeating,
// the delay counts from the frame of the previous call.
class Timer : public TMonoSingleton<Timer> {
    COMPONENT(Timer, Component)
public:
    static constexpr std::string_view PATH = "[Tools]/Timer";

    int Post2Really(Run<int> call, float delay, int repeat = 1); // the unscaled clock
    int Post2Really(Run<int> call, DateTime moment);             // in whole seconds; past moments fire at once
    int Post2Scale(Run<int> call, float delay, int repeat = 1);  // the game clock, which can be scaled or stopped
    int Post2UnStop(Run<int> call, float delay, int repeat = 1); // real time
    bool Cancel(int id); // ids start at 1 and are never reused; unknown ones are ignored
    void ResetMgr();     // cancels everything, including the daily check for a new day
    double currentUnScaleTime() const { return double(m_Now[Unscaled]) / 1e6; } // seconds, as of the latest pass
    double currentScaleTime() const { return double(m_Now[Scaled]) / 1e6; }

    void OnSingletonInit() override;
protected:
    void OnFrame(float seconds) override;
private:
    enum Kind : std::size_t { Unscaled, Scaled, Real, KINDS };
    struct TimeItem { // all times in microseconds
        int id;
        Run<int> callback;
        std::int64_t delay, due;
        int repeatCount;
        int callbackTick = 0;

        double sortScore() const { return double(due); }
        void SetHeapIndex(int) {}
    };

    int Post(Kind clock, Run<int> call, double delay, int repeat);
    void ReadClocks();
    void RunDue(Kind clock);
    void OnPassDayEvent();

    std::unordered_map<int, TimeItem> m_TimeItemMap;
    std::array<BinaryHeap<TimeItem>, KINDS> m_Heaps;
    std::array<std::int64_t, KINDS> m_Now{}; // as of the latest pass
    int m_NextID = 0, m_LastDay = 0;
};
} // namespace game
