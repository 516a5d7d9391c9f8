#include "engine/scene/Spawn.h"

#include <map>

namespace engine {
namespace {
struct Pools {
    Ref<SceneObject> root; // inactive; parent of all unused instances
    std::map<const Template*, std::vector<Ref<SceneObject>>> free;
    std::map<const Template*, std::size_t> limits;
};

Pools& spawnPools()
{
    static auto& pools = *new Pools;
    if (!pools.root) {
        pools.free.clear();
        pools.root = SceneObject::Create("[Spawned]");
        pools.root->SetActive(false);
        pools.root->KeepAcrossScenes();
    }
    return pools;
}

// Clears all references to the instance. The ones it holds itself are restored by Spawn.
void InvalidateAllRefs(SceneObject& object)
{
    for (const auto& component : object.components())
        InvalidateRefs(*component);
    InvalidateRefs(object);
    for (int i = 0; i < object.childCount(); ++i)
        InvalidateAllRefs(object.child(i));
}
} // namespace

Spawned::~Spawned() { Despawn(m_instance); }

Spawned Spawn(const Asset<Template>& original, Ref<SceneObject> parent)
{
    if (!original)
        return {};
    auto& free = spawnPools().free[original.get()];
    while (!free.empty()) {
        const Ref<SceneObject> instance = free.back();
        free.pop_back();
        if (!instance)
            continue;
        if (!TreeCopy::Reset(*instance, original->original())) {
            instance->Destroy();
            continue;
        }
        instance->SetParent(parent, Keep::Local);
        instance->SetActive(true);
        return Spawned(instance);
    }
    SceneObject& copy = TreeCopy::Copy(original->original());
    copy.SetActive(true);
    TreeCopy::EnterScene(copy, parent, Keep::Local);
    copy.SetPool(std::make_shared<const Asset<Template>>(original));
    return Spawned(copy);
}

void Despawn(Ref<SceneObject> instance)
{
    if (!instance || instance->isDying())
        return;
    if (!instance->pool())
        return instance->Destroy();
    Pools& pools = spawnPools();
    if (instance->parent() == pools.root)
        return;
    const Template* const original = static_cast<const Asset<Template>*>(instance->pool().get())->get();
    if (const auto limit = pools.limits.find(original); limit != pools.limits.end()) {
        auto& free = pools.free[original];
        std::erase_if(free, [](const Ref<SceneObject>& waiting) { return !waiting; });
        if (free.size() >= limit->second)
            return instance->Destroy();
    }
    SceneObject& object = *instance;
    object.SetActive(false);
    object.SetParent(pools.root, Keep::Local);
    InvalidateAllRefs(object);
    pools.free[original].push_back(object);
}

void ClearSpawnPool(const Asset<Template>& original)
{
    for (const Ref<SceneObject>& instance : std::exchange(spawnPools().free[original.get()], {}))
        if (instance)
            instance->Destroy();
    spawnPools().free.erase(original.get());
}

void LimitSpawnPool(const Asset<Template>& original, int most)
{
    const auto limit = spawnPools().limits[original.get()] = std::size_t(std::max(most, 0));
    for (auto& free = spawnPools().free[original.get()]; free.size() > limit; free.pop_back())
        if (free.back())
            free.back()->Destroy();
}

void ClearSpawnPools()
{
    Pools& pools = spawnPools();
    pools.root->Destroy();
    pools = {};
}
} // namespace engine
