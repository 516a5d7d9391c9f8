#include "engine/platform/Disk.h"

#include <deque>
#include <mutex>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Team.h"

namespace engine {
namespace {
struct Writer {
    std::mutex mutex;
    std::deque<std::function<void()>> waiting;
    bool isWriting = false;
    Task task;

    static Writer& S()
    {
        static auto& only = *new Writer;
        return only;
    }
    std::function<void()> TakeNext() // none: all is done
    {
        const std::lock_guard lock(mutex);
        isWriting = !waiting.empty();
        if (!isWriting)
            return {};
        std::function<void()> next = std::move(waiting.front());
        waiting.pop_front();
        return next;
    }
    bool Add(std::function<void()> write) // does nobody write yet?
    {
        const std::lock_guard lock(mutex);
        waiting.push_back(std::move(write));
        return !std::exchange(isWriting, true);
    }
};
} // namespace

void Disk::Later(std::function<void()> write)
{
    Writer& writer = Writer::S();
    if (writer.Add(std::move(write)))
        writer.task = Task(Steps{[&writer] {
            const std::function<void()> next = writer.TakeNext();
            if (next)
                Guard("writing", next);
            return bool(next);
        }});
}

void Disk::Finish() { Writer::S().task.Wait(); }
} // namespace engine
