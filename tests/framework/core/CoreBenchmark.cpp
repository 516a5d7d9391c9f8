#include <benchmark/benchmark.h>

#include "engine/scene/Frame.h"
#include "framework/core/Core.h"
#include "framework/core/EventSystem.h"
#include "framework/core/Timer.h"

namespace game {
namespace {
struct Counter : Object {
    void Count(int number) { sum += number; }
    void Tick() { ++sum; }
    std::int64_t sum = 0;
};
} // namespace

// Time per frame with 10,000 pending timers, each of which fires every 10 to 20 seconds.
static void FrameWithTimers(benchmark::State& state)
{
    RegisterCoreTypes();
    Clock::Restart(DateTime::Of(2026, 1, 1));
    engine::Frame::SetStepped(true);
    Counter counter;
    for (int i = 0; i < 10'000; ++i)
        Timer::S().Post2Scale({&counter, &Counter::Tick}, 10 + float(i) / 1000, -1);
    for (auto _ : state)
        engine::Frame::Run(engine::Frame::STEPPED);
    state.counters["calls"] = double(counter.sum);
    engine::Frame::Reset();
}
BENCHMARK(FrameWithTimers)->Unit(benchmark::kMicrosecond);

// 1,000 events with two arguments, each sent to four listeners.
static void ThousandEvents(benchmark::State& state)
{
    Counter counters[4];
    for (int event = 0; event < 100; ++event)
        for (Counter& counter : counters)
            Listen(Event<int, float>{event}, &counter, &Counter::Count);
    for (auto _ : state)
        for (int i = 0; i < 1000; ++i)
            Send(Event<int, float>{i % 100}, i, 1.5f);
    benchmark::DoNotOptimize(counters[0].sum);
}
BENCHMARK(ThousandEvents)->Unit(benchmark::kMicrosecond);
} // namespace game
