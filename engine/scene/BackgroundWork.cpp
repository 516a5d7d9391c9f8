#include "engine/scene/BackgroundWork.h"

#include <algorithm>

#include "engine/base/ThreadPool.h"
#include "engine/platform/Disk.h"
#include "engine/scene/Frame.h"

namespace engine {
struct BackgroundWork::Job {
    Task task;
    bool isCollected = false;

    void Collect()
    {
        task.Wait();
        isCollected = true;
    }
};

static std::vector<std::shared_ptr<void>>& PendingJobs()
{
    static auto& jobs = *new std::vector<std::shared_ptr<void>>;
    return jobs;
}

BackgroundWork::BackgroundWork(std::string name, std::function<void()> work)
    : m_job(std::make_shared<Job>(Job{.task = Task(std::move(name), std::move(work))}))
{
    PendingJobs().push_back(m_job);
}

BackgroundWork::~BackgroundWork() { Finish(); }

bool BackgroundWork::isDone() const { return !m_job || m_job->isCollected; }

void BackgroundWork::Finish()
{
    if (!m_job)
        return;
    m_job->Collect();
    std::erase(PendingJobs(), m_job);
    m_job = nullptr;
}

void BackgroundWork::Collect()
{
    if (Frame::isStepped())
        Disk::Finish();
    std::erase_if(PendingJobs(), [](const std::shared_ptr<void>& pending) {
        Job& job = *static_cast<Job*>(pending.get());
        if (!Frame::isStepped() && !job.task.isDone())
            return false;
        job.Collect();
        return true;
    });
    InboxBase::ReadAll();
}

static std::vector<InboxBase*>& Inboxes()
{
    static auto& inboxes = *new std::vector<InboxBase*>;
    return inboxes;
}

InboxBase::InboxBase() { Inboxes().push_back(this); }
InboxBase::~InboxBase() { std::erase(Inboxes(), this); }

void InboxBase::ReadAll()
{
    const std::vector<InboxBase*> all = Inboxes();
    for (InboxBase* inbox : all)
        if (std::ranges::find(Inboxes(), inbox) != Inboxes().end())
            inbox->Read();
}
} // namespace engine
