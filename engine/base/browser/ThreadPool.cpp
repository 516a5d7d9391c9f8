/*
 * Does the pool's work in the calling thread. Pieces and plain tasks run at once, while a task
 * made from Steps joins a queue. RunPendingSteps works on the front job until the time is up, and
 * Wait drives its own job to the end.
 */
#include "engine/base/ThreadPool.h"

#include <deque>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace engine { // browsers have a single thread
int ThreadPool::size() { return 1; }
void ThreadPool::ParallelFor(int pieces, const std::function<void(int piece)>& work)
{
    for (int piece = 0; piece < pieces; ++piece)
        work(piece);
}

struct Task::Job {
    std::string name;
    std::function<bool()> step;
    bool isDone = false;

    void Do()
    {
        isDone = true; // also when it throws
        // A step returns true while there is more to do.
        Guard(name, [this] { isDone = !step(); });
    }
};

static std::deque<std::shared_ptr<Task::Job>>& Waiting()
{
    static auto& jobs = *new std::deque<std::shared_ptr<Task::Job>>;
    return jobs;
}

Task::Task(std::string name, std::function<void()> work)
{
    if (const Steps* const steps = work.target<Steps>())
        m_job = Waiting().emplace_back(std::make_shared<Job>(Job{std::move(name), steps->step}));
    else
        Guard(name, work);
}

bool Task::isDone() const { return !m_job || m_job->isDone; }

void Task::Wait() const
{
    while (!isDone())
        m_job->Do();
}

void ThreadPool::RunPendingSteps(double seconds)
{
    for (const double end = Clock::real() + seconds; !Waiting().empty() && Clock::real() < end;) {
        // The copy keeps the job alive even if its step changes the queue.
        const std::shared_ptr<Task::Job> job = Waiting().front();
        if (!job->isDone)
            job->Do();
        // Jobs that Wait has finished also leave the queue here.
        if (job->isDone)
            std::erase(Waiting(), job);
    }
}
} // namespace engine
