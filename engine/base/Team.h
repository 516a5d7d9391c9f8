#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>

namespace engine {
// Every thread besides the main one belongs to the team. Where none can be had, as on a page for browsers, its work is done
// at once, and work in steps between frames.
struct Team {
    static int size(); // how many can work at the same time, with whoever asks

    // Shares small pieces out, and helps. Returns when all are done, and throws what a piece has thrown. Main thread only.
    static void Share(int pieces, const std::function<void(int piece)>& work);

    static void UseTime(double seconds); // only on a page, after each frame: for the steps that wait
};

// Work for a task that may take long: each step says whether there are more. Where there are no threads, it is done between
// frames.
struct Steps {
    std::function<bool()> step;

    void operator()() const
    {
        while (step())
            ;
    }
};

// One longer piece of work, which may also wait for something. What it throws is logged with its name, which its thread has in
// a debugger, too; the destructor waits for its end.
class Task {
public:
    Task() = default; // none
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
