#include "engine/base/ThreadPool.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <exception>
#include <future>
#include <mutex>
#include <system_error>
#include <thread>

#include <pthread.h>

#include "engine/base/Log.h"

namespace engine {
struct Task::Job {
    std::string name;
    std::function<void()> work;
    int logOrder = 0; // order of its log lines among those of other threads
    std::promise<void> end;
    std::future<void> ended = end.get_future(); // std::atomic::wait() would spin before it sleeps

    void Run()
    {
        const int before = threadOrder();
        SetThreadOrder(logOrder);
        Guard(name, std::exchange(work, nullptr)); // frees its captures before the end is signalled
        SetThreadOrder(before);
        end.set_value();
    }
};

namespace {
void NameThread(const std::string& name)
{
    constexpr std::size_t LONGEST = 15; // limit of the system
    pthread_setname_np(pthread_self(), name.substr(0, LONGEST).c_str());
}

// False if the system can't create more threads.
template <class T> bool AddThread(void (T::*run)(), T* workers)
{
    try {
        std::thread(run, workers).detach();
        return true;
    } catch (const std::system_error&) {
        return false;
    }
}

// One thread per core, or as many as the system allows. Taking a piece also reads the total number of pieces, so that a
// late thread can't mistake new work for old.
class ParallelWorkers {
public:
    ParallelWorkers()
    {
        for (int i = ThreadPool::size(); i > 1 && AddThread(&ParallelWorkers::Serve, this); --i)
            ;
    }

    void ParallelFor(int pieces, const std::function<void(int)>& work)
    {
        m_work = &work;
        m_hasFault.store(false, std::memory_order_relaxed);
        m_done.store(0, std::memory_order_relaxed);
        m_next.store(std::uint64_t(pieces) << BITS, std::memory_order_release);
        m_rounds.fetch_add(1, std::memory_order_release);
        m_rounds.notify_all();
        TakePieces();
        for (int done = m_done.load(std::memory_order_acquire); done < pieces;
             done = m_done.load(std::memory_order_acquire))
            m_done.wait(done, std::memory_order_acquire);
        if (m_hasFault.load(std::memory_order_relaxed))
            std::rethrow_exception(std::exchange(m_fault, nullptr));
    }
private:
    static constexpr int BITS = 24; // for the number of a piece

    void TakePieces()
    {
        for (;;) {
            const std::uint64_t taken = m_next.fetch_add(1, std::memory_order_acq_rel);
            const int piece = int(taken & ((1 << BITS) - 1)), pieces = int(taken >> BITS);
            if (piece >= pieces)
                return;
            try {
                (*m_work)(piece);
            } catch (...) {
                if (!m_hasFault.exchange(true))
                    m_fault = std::current_exception();
            }
            if (m_done.fetch_add(1, std::memory_order_acq_rel) + 1 == pieces)
                m_done.notify_all();
        }
    }

    void Serve()
    {
        NameThread("shared work");
        for (std::uint32_t seen = 0;; seen = m_rounds.load(std::memory_order_acquire)) {
            TakePieces();
            m_rounds.wait(seen, std::memory_order_acquire);
        }
    }

    const std::function<void(int)>* m_work = nullptr;
    std::atomic<std::uint64_t> m_next{0}; // total number of pieces (upper bits) and the next one
    std::atomic<int> m_done{0};
    std::atomic<bool> m_hasFault{false};
    std::exception_ptr m_fault; // first exception of any piece
    std::atomic<std::uint32_t> m_rounds{0};
};

// Idle threads take the next task. A new one is only started when all are busy, since some tasks wait for a long time.
class TaskWorkers {
public:
    bool Enqueue(const std::shared_ptr<Task::Job>& job) // false if there is no thread for it
    {
        std::unique_lock lock(m_mutex);
        const bool areAllBusy = m_idle <= int(m_jobs.size());
        if (areAllBusy && !AddThread(&TaskWorkers::Serve, this))
            return false;
        m_idle += areAllBusy;
        m_jobs.push_back(job);
        lock.unlock(); // otherwise the woken thread would have to wait for it
        m_jobAdded.notify_one();
        return true;
    }
private:
    void Serve()
    {
        for (std::unique_lock lock(m_mutex);; lock.lock(), ++m_idle) {
            m_jobAdded.wait(lock, [this] { return !m_jobs.empty(); });
            const std::shared_ptr<Task::Job> job = std::move(m_jobs.front());
            m_jobs.pop_front();
            --m_idle;
            lock.unlock();
            NameThread(job->name);
            job->Run();
            NameThread("idle");
        }
    }

    std::mutex m_mutex;
    std::condition_variable m_jobAdded;
    std::deque<std::shared_ptr<Task::Job>> m_jobs;
    int m_idle = 0;
};

struct Threads {
    std::unique_ptr<ParallelWorkers> parallelWorkers;
    TaskWorkers taskWorkers;
};
Threads* s_threads = nullptr; // never freed: the threads sleep until the program has ended

Threads& threads()
{
    // A forked process has none of its parent's threads.
    [[maybe_unused]] static const int registered = pthread_atfork(nullptr, nullptr, [] { s_threads = nullptr; });
    if (!s_threads)
        s_threads = new Threads;
    return *s_threads;
}
} // namespace

int ThreadPool::size()
{
    constexpr int MAXIMUM = 16;
    return std::clamp(int(std::thread::hardware_concurrency()), 1, MAXIMUM);
}

void ThreadPool::ParallelFor(int pieces, const std::function<void(int piece)>& work)
{
    if (pieces <= 1)
        return pieces == 1 ? work(0) : void();
    std::unique_ptr<ParallelWorkers>& parallelWorkers = threads().parallelWorkers;
    if (!parallelWorkers)
        parallelWorkers = std::make_unique<ParallelWorkers>();
    parallelWorkers->ParallelFor(pieces, work);
}

Task::Task(std::string name, std::function<void()> work) : m_job(std::make_shared<Job>())
{
    static std::atomic<int> lastOrder = 0;
    m_job->name = std::move(name);
    m_job->work = std::move(work);
    m_job->logOrder = ++lastOrder;
    if (!threads().taskWorkers.Enqueue(m_job))
        m_job->Run();
}

bool Task::isDone() const
{
    return !m_job || m_job->ended.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void Task::Wait() const
{
    if (m_job)
        m_job->ended.wait();
}
} // namespace engine
