#include "engine/platform/Disk.h"

#include <deque>
#include <mutex>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"

namespace engine {
namespace {
struct QueuedWrite {
    std::string name;
    std::function<void()> write; // none: the queue is empty
};

struct Writer {
    std::mutex mutex;
    std::deque<QueuedWrite> waiting;
    bool isWriting = false;
    Task task;

    static Writer& instance()
    {
        static auto& writer = *new Writer;
        return writer;
    }
    QueuedWrite TakeNext()
    {
        const std::lock_guard lock(mutex);
        isWriting = !waiting.empty();
        if (!isWriting)
            return {};
        QueuedWrite next = std::move(waiting.front());
        waiting.pop_front();
        return next;
    }
    bool Add(QueuedWrite write) // true if nothing is being written yet
    {
        const std::lock_guard lock(mutex);
        waiting.push_back(std::move(write));
        return !std::exchange(isWriting, true);
    }
};
} // namespace

void Disk::Queue(std::string name, std::function<void()> write)
{
    Writer& writer = Writer::instance();
    if (writer.Add({std::move(name), std::move(write)}))
        writer.task = Task("disk", Steps{[&writer] {
                               const QueuedWrite next = writer.TakeNext();
                               if (next.write)
                                   Guard(next.name, next.write);
                               return bool(next.write);
                           }});
}

void Disk::Finish() { Writer::instance().task.Wait(); }
} // namespace engine
