#pragma once
#include <functional>

namespace bench {
// Runs as many steps as fit into BENCH_SECONDS and prints their number per second as a line "BENCH {…}". `events` is
// read after 6000 steps, to show that all the work was done.
void CountSteps(const std::function<void(int step)>& step, const int* events = nullptr);
} // namespace bench
