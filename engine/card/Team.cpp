#include "engine/card/Team.h"

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <thread>
#include <vector>

namespace engine::card {
namespace {
constexpr int BITS = 24; // of a number of pieces

// Whoever takes a piece learns at once how many there are: a late thread can't mistake new work for old.
class Threads {
public:
    Threads()
    {
        for (int i = std::clamp(int(std::thread::hardware_concurrency()), 1, 16); i > 1; --i)
            m_threads.emplace_back([this](const std::stop_token& stop) { Serve(stop); });
    }
    ~Threads()
    {
        for (std::jthread& thread : m_threads)
            thread.request_stop();
        m_runs.fetch_add(1);
        m_runs.notify_all();
    }

    void Run(int pieces, const std::function<void(int)>& work)
    {
        m_work = &work;
        m_done.store(0, std::memory_order_relaxed);
        m_next.store(std::uint64_t(pieces) << BITS, std::memory_order_release);
        m_runs.fetch_add(1, std::memory_order_release);
        m_runs.notify_all();
        TakePieces();
        for (int done = m_done.load(std::memory_order_acquire); done < pieces;
             done = m_done.load(std::memory_order_acquire))
            m_done.wait(done, std::memory_order_acquire);
    }
private:
    void TakePieces()
    {
        for (;;) {
            const std::uint64_t taken = m_next.fetch_add(1, std::memory_order_acq_rel);
            const int piece = int(taken & ((1 << BITS) - 1)), pieces = int(taken >> BITS);
            if (piece >= pieces)
                return;
            (*m_work)(piece);
            if (m_done.fetch_add(1, std::memory_order_acq_rel) + 1 == pieces)
                m_done.notify_all();
        }
    }

    void Serve(const std::stop_token& stop)
    {
        for (std::uint32_t seen = 0; !stop.stop_requested(); seen = m_runs.load(std::memory_order_acquire)) {
            TakePieces();
            m_runs.wait(seen, std::memory_order_acquire);
        }
    }

    const std::function<void(int)>* m_work = nullptr;
    std::atomic<std::uint64_t> m_next{0}; // how many pieces there are, and which one is next
    std::atomic<int> m_done{0};
    std::atomic<std::uint32_t> m_runs{0};
    std::vector<std::jthread> m_threads;
};
} // namespace

void Team::Run(int pieces, const std::function<void(int piece)>& work)
{
    static Threads threads;
    if (pieces > 1)
        return threads.Run(pieces, work);
    if (pieces == 1)
        work(0);
}
} // namespace engine::card
