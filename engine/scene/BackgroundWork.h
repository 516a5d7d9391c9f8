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
// A thread of its own for one piece of work. It turns done only at a frame's start; stepped time waits there until all
// work is done. What work throws is logged with its name; the destructor waits for it.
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
    void Finish(); // waits for it now

    static void Collect(); // at each frame's start
private:
    struct Job;
    std::shared_ptr<Job> m_job; // none once done
};

// Messages from any thread, read on the main thread at the next frame's start: oldest first, and thread by thread.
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
        m_messages.emplace_back(ThreadPlace(), std::move(message));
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
    std::vector<std::pair<int, T>> m_messages; // with the threads' places
};
} // namespace engine
