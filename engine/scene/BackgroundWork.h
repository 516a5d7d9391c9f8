#pragma once
#include <algorithm>
#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Callback.h"

namespace engine {
// Runs one piece of work on its own thread. Its end is only reported at the start of a frame; in stepped time, the
// frame waits there until all work is done. Exceptions are logged with its name. The destructor waits for the end.
class BackgroundWork {
public:
    BackgroundWork(std::string name, std::function<void()> work);
    BackgroundWork(BackgroundWork&&) noexcept = default;
    BackgroundWork& operator=(BackgroundWork&& other) noexcept
    {
        std::swap(m_job, other.m_job);
        return *this;
    }
    ~BackgroundWork();

    bool isDone() const;
    void Finish(); // blocks until it is done

    static void Collect(); // at each frame's start
private:
    struct Job;
    std::shared_ptr<Job> m_job; // null once done
};

// Passes messages from any thread to the main thread at the start of the next frame, thread by thread, oldest first.
class InboxBase {
public:
    InboxBase();
    virtual ~InboxBase();
    static void ReadAll();
protected:
    virtual void Read() = 0;
    std::mutex m_mutex;
};

template <class T> class Inbox final : InboxBase {
public:
    explicit Inbox(Callback<const T&> reader) : m_reader(std::move(reader)) {}
    void Post(T message)
    {
        const std::lock_guard lock(m_mutex);
        m_messages.emplace_back(threadOrder(), std::move(message));
    }
private:
    void Read() override
    {
        std::unique_lock lock(m_mutex);
        auto messages = std::exchange(m_messages, {});
        lock.unlock();
        std::ranges::stable_sort(messages, {}, &std::pair<int, T>::first);
        for (const auto& [place, message] : messages)
            Guard("reading a message", [this, &message = message] { m_reader(message); });
    }

    Callback<const T&> m_reader;
    std::vector<std::pair<int, T>> m_messages; // with the threads' numbers, see SetThreadOrder()
};
} // namespace engine
