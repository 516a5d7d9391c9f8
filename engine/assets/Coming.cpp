#include "engine/assets/Coming.h"

#include <set>
#include <vector>

#include "engine/assets/Pack.h"
#include "engine/base/Log.h"

namespace engine {
namespace {
struct Awaited {
    std::string path;
    std::weak_ptr<void> owner;
    std::function<void()> fill;
};

std::vector<Awaited>& All()
{
    static auto& all = *new std::vector<Awaited>;
    return all;
}

int s_arrived = 0;

// Removes a few entries whose file has arrived or whose owner is gone.
std::vector<Awaited> TakeReady()
{
    constexpr std::size_t AT_ONCE = 2;
    std::vector<Awaited> ready;
    for (auto one = All().begin(); one != All().end() && ready.size() < AT_ONCE;)
        if (!one->owner.expired() && Coming::isDownloadPending(one->path)) {
            ++one;
        } else {
            ready.push_back(std::move(*one));
            one = All().erase(one);
        }
    return ready;
}
} // namespace

bool Coming::isDownloadPending(const std::string& path) { return !path.empty() && !Pack::isDownloaded(path); }

void Coming::WhenDownloaded(std::string path, std::weak_ptr<void> owner, std::function<void()> fill)
{
    All().push_back({std::move(path), std::move(owner), std::move(fill)});
}

void Coming::Deliver()
{
    static int seen = 0;
    const int news = Pack::changes() + s_arrived;
    if (All().empty() || seen == news)
        return;
    const std::vector<Awaited> ready = TakeReady();
    for (const Awaited& one : ready)
        if (const std::shared_ptr<void> owner = one.owner.lock())
            Guard("filling in a downloaded file", one.fill);
    if (ready.empty())
        seen = news;
}

void Coming::DownloadNext(const std::string& path)
{
    static auto& asked = *new std::set<std::string>;
    if (fetch && asked.insert(path).second)
        fetch(path);
}

void Coming::Arrive() { ++s_arrived; }
} // namespace engine
