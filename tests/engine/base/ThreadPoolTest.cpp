#include "engine/base/ThreadPool.h"

#include <atomic>
#include <stdexcept>

#include <gtest/gtest.h>

namespace engine {
TEST(ThreadPool, RethrowsWorkerExceptionAfterAllPiecesEnded)
{
    constexpr int PIECES = 200;
    for (int round = 0; round < 20; ++round) {
        std::atomic<int> done = 0;
        const auto work = [&done](int piece) {
            if (piece % 50 == 7)
                throw std::runtime_error("a faulty piece");
            ++done;
        };
        EXPECT_THROW(ThreadPool::ParallelFor(PIECES, work), std::runtime_error);
        EXPECT_EQ(done, PIECES - 4);
        ThreadPool::ParallelFor(PIECES, [&done](int) { ++done; }); // the next job is unaffected
        EXPECT_EQ(done, 2 * PIECES - 4);
    }
}
} // namespace engine
