/*
 * Runs shared pieces in order in the calling thread, and a task's work within its constructor, so
 * nothing is left to wait for.
 */
#include "engine/base/Team.h"

#include "engine/base/Log.h"

namespace engine { // a page has one thread
int Team::size() { return 1; }
void Team::Share(int pieces, const std::function<void(int piece)>& work)
{
    for (int piece = 0; piece < pieces; ++piece)
        work(piece);
}

struct Task::Job {};
Task::Task(std::function<void()> work) { Guard("background work", work); }
bool Task::isDone() const { return true; }
void Task::Wait() const {}
} // namespace engine
