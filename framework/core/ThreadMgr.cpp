/*
 * Collects posted actions in a list and runs them in passes: one a frame for the main thread, and
 * for the work thread in a task that starts when work arrives and ends when none is left.
 */
#include "framework/core/ThreadMgr.h"

#include <utility>

#include "engine/base/Log.h"
#include "engine/scene/Frame.h"
#include "framework/core/Log.h"

namespace game {
void IThreadHandler::PostTask(std::shared_ptr<IThreadTask> task)
{
    // The pass has already taken its list, so a reposted task waits for the next one.
    PostAction([this, task = std::move(task)] {
        if (!task->Execute())
            PostTask(task);
    });
}

void TaskLoop::PostAction(std::function<void()> action)
{
    const std::lock_guard lock(m_Lock);
    m_ActionList.push_back(std::move(action));
}

bool TaskLoop::OnceLoop()
{
    std::unique_lock lock(m_Lock);
    // The list is taken under the lock but run without it, so actions can post more without a
    // deadlock.
    std::vector<std::function<void()>> actions = std::exchange(m_ActionList, {});
    lock.unlock();
    const bool hasWork = !actions.empty();
    for (; !actions.empty(); actions.pop_back())
        engine::Guard("a posted action", actions.back());
    return hasWork;
}

void ThreadHandler::PostAction(std::function<void()> action)
{
    std::unique_lock lock(m_Lock);
    if (!m_IsRunning)
        return Log::w("Work Thread Not Start.");
    m_TaskLoop.PostAction(std::move(action));
    m_HasWork = true;
    // A running Work() checks m_HasWork under the same lock, so it can't miss this action.
    if (std::exchange(m_IsWorking, true))
        return;
    lock.unlock();
    engine::Task task("work thread", [this] { Work(); });
    lock.lock();
    m_Task = std::move(task);
    lock.unlock(); // unlock first: the old task's destructor waits for its end
}

void ThreadHandler::Work()
{
    std::unique_lock lock(m_Lock);
    while (m_IsRunning && std::exchange(m_HasWork, false)) {
        lock.unlock();
        m_TaskLoop.OnceLoop();
        lock.lock();
    }
    m_IsWorking = false;
}

void ThreadHandler::Stop()
{
    std::unique_lock lock(m_Lock);
    // Work() ends after its current pass; actions still waiting in the list are not run.
    m_IsRunning = false;
    const engine::Task last = std::move(m_Task);
    lock.unlock(); // the task needs the lock to end, and `last` waits for it
}

void ThreadMgr::OnSingletonInit()
{
    engine::Frame::On(engine::Stage::Messages, "posted actions", [](float) { S().m_MainThread.OnceLoop(); });
}
} // namespace game
