#include "engine/scene/Loading.h"

#include <atomic>
#include <set>

#include <nlohmann/json.hpp>

#include "engine/assets/Assets.h"
#include "engine/base/ThreadPool.h"
#include "engine/scene/BackgroundWork.h"
#include "engine/scene/Frame.h"

namespace engine {
using nlohmann::json;

struct Loading::State {
    std::set<std::string> paths;    // only for the thread until it is done, like `names`
    std::vector<std::string> names; // not searched yet
    std::atomic<int> found = 0, ready = 0;
    std::atomic<bool> isCancelled = false;
    std::optional<BackgroundWork> work;

    ~State()
    {
        isCancelled = true;
        work.reset(); // waits for the thread
        for (const std::string& path : paths)
            detail::Preloaded::Forget(path);
    }

    bool PrepareNext(); // false if there is nothing left
    void Preload(const std::string& path);
};

// Collects all texts in a template, since those that name a file will be needed soon.
static void CollectTexts(const json& from, std::vector<std::string>& texts)
{
    if (from.is_string())
        texts.push_back(from.get<std::string>());
    else if (from.is_structured())
        for (const json& part : from)
            CollectTexts(part, texts);
}

void Loading::State::Preload(const std::string& path)
{
    std::optional<std::string> bytes = Pack::Read(path);
    if (!bytes)
        return;
    if (const auto make = detail::Preloaded::KindOf(path))
        return make({path, path, std::move(*bytes)});
    auto parsed = std::make_shared<json>(json::parse(*bytes, nullptr, false, true));
    CollectTexts(*parsed, names);
    detail::Preloaded::Put(path, typeid(json), std::move(parsed));
}

bool Loading::State::PrepareNext()
{
    if (isCancelled)
        return false;
    const std::string next = std::move(names.back());
    names.pop_back();
    for (const std::string& path : Pack::FindAll(next)) {
        if (!Pack::isDownloaded(path) || (!path.ends_with(".json") && !detail::Preloaded::KindOf(path)))
            continue;
        if (!paths.insert(path).second)
            continue;
        ++found;
        Preload(path);
        ++ready;
    }
    return !names.empty();
}

Loading::Loading(std::string_view name) : m_state(std::make_shared<State>())
{
    m_state->names.emplace_back(name);
    m_state->work.emplace("loading " + std::string(name),
                          Steps{[state = m_state.get()] { return state->PrepareNext(); }});
}

bool Loading::isDone() const { return !m_state || m_state->work->isDone(); }

float Loading::progress() const
{
    if (isDone())
        return 1;
    if (Frame::isStepped()) // a thread's progress differs from run to run
        return 0;
    return float(m_state->ready) / float(m_state->found + 1);
}

void Loading::Finish()
{
    if (m_state)
        m_state->work->Finish();
}
} // namespace engine
