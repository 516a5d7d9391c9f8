#pragma once
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "engine/base/ThreadPool.h"
#include "framework/core/Singleton.h"

namespace game {
// Work that is repeated on each pass until Execute returns true.
struct IThreadTask {
    virtual ~IThreadTask() = default;
    virtual bool Execute() { return true; }
    virtual void ProcessResult() {}
};

// Runs work that is posted from any thread. Each pass runs everything posted since the last one, newest first. An
// action's exceptions are logged, and it isn't repeated.
struct IThreadHandler {
    virtual ~IThreadHandler() = default;
    virtual void PostAction(std::function<void()> action) = 0;
    void PostTask(std::shared_ptr<IThreadTask> task);
};

class TaskLoop {
public:
    void PostAction(std::function<void()> action);
    bool OnceLoop(); // one pass; false when there was nothing to do
private:
    std::mutex m_Lock;
    std::vector<std::function<void()>> m_ActionList;
};

// Makes one pass at the start of each frame.
class MainThreadHandler : public IThreadHandler {
public:
    void PostAction(std::function<void()> action) override { m_TaskLoop.PostAction(std::move(action)); }
    void OnceLoop() { m_TaskLoop.OnceLoop(); }
private:
    TaskLoop m_TaskLoop;
};

// Makes its passes on a background thread, one after another while there is work.
class ThreadHandler : public IThreadHandler {
public:
    ~ThreadHandler() override { Stop(); }
    void PostAction(std::function<void()> action) override;
    void Stop(); // waits for the current pass; later actions are refused
private:
    void Work();

    TaskLoop m_TaskLoop;
    std::mutex m_Lock;
    bool m_IsRunning = true, m_IsWorking = false, m_HasWork = false;
    engine::Task m_Task; // makes the latest passes
};

// Must be used on the main thread first; after that, any thread may get its handlers.
class ThreadMgr : public TSingleton<ThreadMgr> {
public:
    IThreadHandler& mainThread() { return m_MainThread; }
    IThreadHandler& workThread() { return m_WorkThread; }
    void Stop() { m_WorkThread.Stop(); } // before the program ends
    void OnSingletonInit() override;
private:
    MainThreadHandler m_MainThread;
    ThreadHandler m_WorkThread;
};

// A calculation on one thread whose ProcessResult runs on the thread that asked for it.
class CalculateResultTask : public IThreadTask, public std::enable_shared_from_this<CalculateResultTask> {
public:
    explicit CalculateResultTask(IThreadHandler& source) : m_SourceThread(source) {}
    void SendResult()
    {
        m_SourceThread.PostAction([task = shared_from_this()] { task->ProcessResult(); });
    }
private:
    IThreadHandler& m_SourceThread;
};
} // namespace game
