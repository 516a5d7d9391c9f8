#pragma once
#include <functional>

namespace bench {
// Runs as many steps as fit into BENCH_SECONDS and prints their number a second as a line "BENCH {…}". `events` is
// read after 6000 steps: it shows that the whole work is done.
void CountSteps(const std::function<void(int step)>& step, const int* events = nullptr);
} // namespace bench
