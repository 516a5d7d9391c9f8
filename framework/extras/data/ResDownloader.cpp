/*
 * Downloads files one at a time into the resource folder and reports the result to listeners.
 * AddDownloadTask() queues an entry or joins one, StartNext() moves an entry into
 * m_DownloadingTask and requests it, and OnAnswer() checks and writes the bytes before it starts
 * the next. m_DownloadingTask also serves as the busy flag. HotUpdateFile offers the same to
 * loaders, with tasks that SetUpdateInfo() must have stored before the resource begins.
 */
#include "framework/extras/data/ResDownloader.h"

#include <algorithm>
#include <functional>
#include <map>

#include "engine/platform/Files.h"
#include "framework/core/Log.h"
#include "framework/data/FileMgr.h"
#include "framework/data/ResLoader.h"

namespace game {
using engine::Web;

bool ResDownloader::AddDownloadTask(DownloadTask task, Run<bool> finished)
{
    std::string path = FilePath::Inside(FilePath::persistentDataPath4Res(), task.localResPath);
    if (path.empty() || task.url.empty()) {
        Log::w("ResDownloader: {0} can't be fetched to {1}", task.url, task.localResPath);
        return false;
    }
    // Only the local path identifies a task. If a second request for it has another url or check,
    // these are dropped and its listener gets the result of the first.
    Entry* entry = Find(task.localResPath);
    if (!entry)
        entry = &m_WaitDownloadList.emplace_back(Entry{std::move(task), std::move(path), {}});
    // Must happen before StartNext(), which moves entries and makes this pointer invalid.
    if (finished)
        entry->listeners.push_back(std::move(finished));
    StartNext();
    return true;
}

ResDownloader::Entry* ResDownloader::Find(std::string_view path)
{
    const auto isThis = [path](const Entry& entry) { return entry.task.localResPath == path; };
    if (m_DownloadingTask && isThis(*m_DownloadingTask))
        return &*m_DownloadingTask;
    const auto waiting = std::ranges::find_if(m_WaitDownloadList, isThis);
    return waiting == m_WaitDownloadList.end() ? nullptr : &*waiting;
}

bool ResDownloader::RemoveDownloadTask(std::string_view path)
{
    // The number of erased entries becomes the result. Listeners of a removed entry are not
    // called.
    return std::erase_if(m_WaitDownloadList, [path](const Entry& entry) { return entry.task.localResPath == path; });
}

// There were listeners, and all their owners are gone.
bool ResDownloader::Entry::isForgotten() const
{
    // An entry that never had a listener is kept, so a download can be requested without a
    // callback.
    return !listeners.empty() &&
           std::ranges::none_of(listeners, [](const Run<bool>& listener) { return bool(listener); });
}

void ResDownloader::StartNext()
{
    std::erase_if(m_WaitDownloadList, std::mem_fn(&Entry::isForgotten));
    if (m_DownloadingTask || m_WaitDownloadList.empty())
        return;
    // Takes the newest entry: if B and then C were added while A was running, C comes next and B
    // last.
    m_DownloadingTask = std::move(m_WaitDownloadList.back());
    m_WaitDownloadList.pop_back();
    Web::Get(m_DownloadingTask->task.url, {this, &ResDownloader::OnAnswer});
}

void ResDownloader::OnAnswer(const engine::WebResponse& answer)
{
    const Entry entry = std::move(*m_DownloadingTask);
    // An optional that was moved from still holds a value, so without this StartNext() would think
    // that a download is running.
    m_DownloadingTask.reset();
    std::string fault = answer.error;
    // Each step runs only if the ones before it succeeded, so rejected bytes never reach Write().
    if (fault.empty() && entry.task.OnValidCheck && !entry.task.OnValidCheck(answer.body))
        fault = "Raw Data Invalid.";
    if (fault.empty() && !engine::Files::Write(entry.path, answer.body))
        fault = "it can't be written";
    if (!fault.empty())
        Log::i("ResDownloader: Downloading Error:{0} {1}", entry.task.localResPath, fault);
    StartNext();
    // The listeners belong to the local entry by now, so they may add or remove tasks, even for
    // the same path.
    for (const Run<bool>& listener : entry.listeners)
        Guard(entry.task.localResPath, [&] { listener(fault.empty()); });
}

namespace {
std::map<std::string, DownloadTask>& Tasks()
{
    static auto& tasks = *new std::map<std::string, DownloadTask>;
    return tasks;
}

class HotUpdateFile : public IRes {
public:
    using IRes::IRes;
protected:
    bool isPacked() const override { return false; }
    void Begin() override
    {
        // "HotUpdateRes:conf" looks for the task "conf".
        const auto task = Tasks().find(name().substr(std::string_view(HotUpdateRes::PREFIX_KEY).size()));
        const auto finished = [this](bool isGood) {
            m_isOver = true;
            m_isGood = isGood;
        };
        // With no task or a refused one, the resource is over at once, and as m_isGood is still
        // false, it fails. The task is copied, so the same name can be loaded again later.
        m_isOver = task == Tasks().end() || !ResDownloader::S().AddDownloadTask(task->second, {this, finished});
        m_address = m_isOver ? "" : task->second.url;
    }
    bool isOver() const override { return m_isOver; }
    float loadedShare() const override { return m_isOver ? 1 : engine::Web::progress(m_address); }
    bool FinishLoading() override { return m_isGood; }
private:
    std::string m_address;
    bool m_isOver = false, m_isGood = false;
};
} // namespace

// Replaces an earlier task of that name. A download that was already requested keeps its own copy.
void HotUpdateRes::SetUpdateInfo(const std::string& name, DownloadTask task) { Tasks()[name] = std::move(task); }

void HotUpdateRes::RegisterKind()
{
    ResFactory::RegisterResCreate(PREFIX_KEY,
                                  [](std::string name) { return std::make_shared<HotUpdateFile>(std::move(name)); });
}
} // namespace game
