#include "engine/platform/Disk.h"

#include <deque>
#include <mutex>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"

namespace engine {
namespace {
struct Writing {
    std::string name;
    std::function<void()> write; // none: the queue is empty
};

struct Writer {
    std::mutex mutex;
    std::deque<Writing> waiting;
    bool isWriting = false;
    Task task;

    static Writer& S()
    {
        static auto& only = *new Writer;
        return only;
    }
    Writing TakeNext()
    {
        const std::lock_guard lock(mutex);
        isWriting = !waiting.empty();
        if (!isWriting)
            return {};
        Writing next = std::move(waiting.front());
        waiting.pop_front();
        return next;
    }
    bool Add(Writing writing) // true if nothing is being written yet
    {
        const std::lock_guard lock(mutex);
        waiting.push_back(std::move(writing));
        return !std::exchange(isWriting, true);
    }
};
} // namespace

void Disk::Later(std::string name, std::function<void()> write)
{
    Writer& writer = Writer::S();
    if (writer.Add({std::move(name), std::move(write)}))
        writer.task = Task("disk", Steps{[&writer] {
                               const Writing next = writer.TakeNext();
                               if (next.write)
                                   Guard(next.name, next.write);
                               return bool(next.write);
                           }});
}

void Disk::Finish() { Writer::S().task.Wait(); }
} // namespace engine
