#include "framework/data/ResLoader.h"

#include <algorithm>

#include "engine/assets/Pack.h"
#include "framework/core/Log.h"

namespace game {
std::string_view IRes::shortName() const
{
    const std::string_view name = m_Name;
    return name.starts_with("Resources/") ? name.substr(name.rfind('/') + 1) : name;
}

float IRes::progress() const
{
    if (m_ResState != eResState::kLoading)
        return float(m_ResState == eResState::kReady);
    return isPacked() ? m_loading.progress() : loadedShare();
}

void IRes::LoadAsync()
{
    if (m_ResState != eResState::kWaiting)
        return;
    m_ResState = eResState::kLoading;
    Begin();
}

void IRes::Begin() { m_loading = engine::Loading(shortName()); }

bool IRes::FinishLoading()
{
    m_loading.Finish(); // blocks until loading is done
    const bool exists = !engine::Pack::FindAll(shortName()).empty();
    if (!exists)
        Log::e("Failed to Load Res:{0}", m_Name);
    return exists;
}

static std::vector<std::pair<std::string, ResFactory::ResCreator>>& Creators()
{
    static auto& creators = *new std::vector<std::pair<std::string, ResFactory::ResCreator>>;
    return creators;
}

void ResFactory::RegisterResCreate(std::string prefix, ResCreator creator)
{
    Creators().emplace_back(std::move(prefix), std::move(creator));
}

std::shared_ptr<IRes> ResFactory::Create(std::string name)
{
    for (auto entry = Creators().rbegin(); entry != Creators().rend(); ++entry)
        if (name.starts_with(entry->first))
            return entry->second(std::move(name));
    return std::make_shared<IRes>(std::move(name));
}

Pooled<ResLoader> ResLoader::Allocate(std::string name)
{
    Pooled<ResLoader> loader = ObjectPool<ResLoader>::S().Allocate();
    loader->m_LoaderName = std::move(name);
    s_ActiveLoaderList.push_back(loader.get());
    return loader;
}

ResLoader::Held ResLoader::Find(std::string_view name) const
{
    const auto found = std::ranges::find(m_ResArray, name, &IRes::name);
    return found == m_ResArray.end() ? nullptr : *found;
}

bool ResLoader::Add2Load(std::string name, Run<bool, IRes&> loaded, bool lastOrder)
{
    if (name.empty()) {
        Log::e("Res Name Is Null.");
        return false;
    }
    Held res = Find(name);
    if (res && res->resState() == eResState::kReady) {
        loaded(true, *res);
        return true;
    }
    if (!res)
        res = m_ResArray.emplace_back(ResFactory::Create(std::move(name)));
    if (loaded)
        res->m_ResListener.push_back(std::move(loaded));
    if (std::ranges::find(m_WaitLoadList, res) == m_WaitLoadList.end())
        m_WaitLoadList.insert(lastOrder ? m_WaitLoadList.end() : m_WaitLoadList.begin(), res);
    return true;
}

// Its listeners may do anything, even return this loader to its pool.
void ResLoader::End(const Held& res)
{
    std::erase(m_WaitLoadList, res);
    res->m_ResState = res->FinishLoading() ? eResState::kReady : eResState::kWaiting;
    const auto listeners = std::exchange(res->m_ResListener, {});
    for (const Run<bool, IRes&>& listener : listeners)
        Guard(res->name(), [&] { listener(res->resState() == eResState::kReady, *res); });
}

IRes* ResLoader::Hold(std::string_view name)
{
    if (!Add2Load(std::string(name)))
        return nullptr;
    const Held res = Find(name);
    if (res->resState() != eResState::kReady)
        End(res);
    return res->resState() == eResState::kReady ? res.get() : nullptr;
}

void ResLoader::LoadSync()
{
    const Ref<ResLoader> self = this;
    while (self && !m_WaitLoadList.empty())
        End(Held(m_WaitLoadList.front()));
}

void ResLoader::LoadAsync(Run<> finished)
{
    m_Listener = std::move(finished);
    if (!m_routine)
        m_routine = LoadQueued();
}

Routine ResLoader::LoadQueued()
{
    const Ref<ResLoader> self = this;
    while (!m_WaitLoadList.empty()) {
        const std::vector<Held> begun(m_WaitLoadList.begin(),
                                      m_WaitLoadList.begin() +
                                          std::ptrdiff_t(std::min(m_WaitLoadList.size(), MAX_CONCURRENT)));
        for (const Held& res : begun)
            res->LoadAsync();
        co_await engine::NextFrame();
        for (const Held& res : begun) {
            if (res->isOver() && std::ranges::find(m_WaitLoadList, res) != m_WaitLoadList.end())
                End(res);
            if (!self)
                co_return;
        }
    }
    m_routine = {}; // the callback may start the next batch
    std::exchange(m_Listener, {})();
}

void ResLoader::ReleaseRes(std::string_view name)
{
    const Held res = Find(name);
    if (!res)
        return;
    res->m_ResListener.clear();
    std::erase(m_ResArray, res);
    if (std::erase(m_WaitLoadList, res) > 0 && m_WaitLoadList.empty())
        m_Listener = {}; // nothing left to finish
}

void ResLoader::ReleaseAllRes()
{
    m_Listener = {};
    for (const Held& res : m_ResArray)
        res->m_ResListener.clear();
    m_WaitLoadList.clear();
    m_ResArray.clear();
}

std::vector<std::string> ResLoader::names() const
{
    std::vector<std::string> all;
    for (const Held& res : m_ResArray)
        all.push_back(res->name());
    return all;
}

float ResLoader::progress() const
{
    float sum = 0;
    for (const Held& res : m_ResArray)
        sum += std::ranges::find(m_WaitLoadList, res) == m_WaitLoadList.end() ? 1 : res->progress();
    return m_ResArray.empty() ? 1 : sum / float(m_ResArray.size());
}

bool ResLoader::IsAllResLoadSuccess() const
{
    return std::ranges::all_of(m_ResArray, [](const Held& res) { return res->resState() == eResState::kReady; });
}
} // namespace game
