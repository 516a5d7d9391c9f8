#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>

namespace engine {
// Owns all threads except the main one. In browsers there are none: work runs immediately, and Steps between frames.
struct ThreadPool {
    static int size(); // number of threads that can work at once, including the caller

    // Distributes small pieces of work over all threads, including the caller's. Returns when all are done, and
    // rethrows an exception of a piece. Main thread only.
    static void ParallelFor(int pieces, const std::function<void(int piece)>& work);

    static void RunPendingSteps(double seconds); // browsers only: runs pending Steps after each frame
};

// Work for a long Task: each step returns whether there are more. Without threads, the steps run between frames.
struct Steps {
    std::function<bool()> step;

    void operator()() const
    {
        while (step())
            ;
    }
};

// A longer piece of work, which may also block. Exceptions are logged with its name, which is also the thread's name in
// a debugger. The destructor waits for the end.
class Task {
public:
    Task() = default; // no work
    Task(std::string name, std::function<void()> work);
    Task(Task&&) noexcept = default;
    Task& operator=(Task&& other) noexcept
    {
        std::swap(m_job, other.m_job);
        return *this;
    }
    ~Task() { Wait(); }

    bool isDone() const;
    void Wait() const;

    struct Job;
private:
    std::shared_ptr<Job> m_job;
};
} // namespace engine
