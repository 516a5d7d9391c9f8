/*
 * Keeps timers in a map by id and queues pointers to them in one heap per clock, ordered by due
 * time. Each frame reads the clocks once and then runs what is due, so posting and running use the
 * same m_Now.
 */
#include "framework/core/Timer.h"

#include <algorithm>
#include <cmath>

#include "framework/core/EventSystem.h"
#include "framework/core/Log.h"

namespace game {
int Timer::Post2Really(Run<int> call, float delay, int repeat)
{
    return Post(Unscaled, std::move(call), double(delay), repeat);
}

int Timer::Post2Scale(Run<int> call, float delay, int repeat)
{
    return Post(Scaled, std::move(call), double(delay), repeat);
}

int Timer::Post2UnStop(Run<int> call, float delay, int repeat)
{
    return Post(Real, std::move(call), double(delay), repeat);
}

int Timer::Post2Really(Run<int> call, DateTime moment)
{
    // Rounds toward zero: 2.9 seconds ahead becomes 2, and less than a second past becomes 0
    // without a warning.
    const double delay = std::trunc(moment - Clock::now());
    if (delay < 0)
        Log::w("Timer Set Pass Time...");
    return Post(Unscaled, std::move(call), delay, 1);
}

int Timer::Post(Kind clock, Run<int> call, double delay, int repeat)
{
    const int id = ++m_NextID;
    constexpr double LONGEST = 1e10; // seconds, about 300 years; tables may contain any number
    const std::int64_t micros = engine::ToLong(std::clamp(delay, 0.0, LONGEST) * 1e6);
    // Map elements keep their address when the table grows, which the heap's pointers rely on.
    TimeItem& item = m_TimeItemMap[id];
    item = {id, std::move(call), micros, m_Now[clock] + micros, repeat};
    m_Heaps[clock].Insert(&item);
    return id;
}

// The item leaves the queue when it reaches the top.
bool Timer::Cancel(int id)
{
    const auto found = m_TimeItemMap.find(id);
    if (found == m_TimeItemMap.end())
        return false;
    found->second.callback = nullptr;
    return true;
}

void Timer::ResetMgr()
{
    for (auto& [id, item] : m_TimeItemMap)
        item.callback = nullptr;
}

void Timer::OnSingletonInit()
{
    // Must come before the post below, which adds its delay to m_Now.
    ReadClocks();
    m_LastDay = Clock::now().days();
    Post2Really({this, &Timer::OnPassDayEvent}, 60, -1);
}

void Timer::OnPassDayEvent()
{
    if (const int today = Clock::now().days(); std::exchange(m_LastDay, today) != today)
        Send(Events::OnDateUpdate);
}

void Timer::ReadClocks()
{
    m_Now = {Clock::unscaledMicros(), Clock::scaledMicros(), engine::ToLong(Clock::real() * 1e6)};
}

void Timer::OnFrame(float)
{
    ReadClocks();
    for (const Kind clock : {Unscaled, Scaled, Real})
        RunDue(clock);
}

void Timer::RunDue(Kind clock)
{
    BinaryHeap<TimeItem>& heap = m_Heaps[clock];
    // The comparison is strict so that a callback posting with delay 0 can't keep this loop
    // running: its timer is due exactly now and waits for a later pass.
    while (heap.HasValue() && (heap.Top()->due < m_Now[clock] || !heap.Top()->callback)) {
        TimeItem& item = *heap.Top(); // stays at the top: anything the callback posts is due later
        Guard("timer", [&item] { item.callback(++item.callbackTick); });
        if (item.repeatCount > 0)
            --item.repeatCount;
        if (item.callback && item.repeatCount != 0) {
            // Counts from this pass, so a late frame causes no burst: with a delay of 1 s, due at
            // 5.0 and run at 5.3, it is next due at 6.3.
            item.due = m_Now[clock] + item.delay;
            heap.RebuildAtIndex(1);
        } else {
            // Pop first, while the heap's pointer to the item is still valid.
            heap.Pop();
            m_TimeItemMap.erase(int(item.id));
        }
    }
}
} // namespace game
