#pragma once
#include "engine/scene/Template.h"

namespace engine {
// The one owner of a pooled instance; may be empty.
class Spawned {
public:
    Spawned() = default;
    explicit Spawned(Ref<SceneObject> instance) : m_instance(instance) {}
    Spawned(Spawned&& other) noexcept : m_instance(std::exchange(other.m_instance, nullptr)) {}
    Spawned& operator=(Spawned&& other) noexcept
    {
        std::swap(m_instance, other.m_instance);
        Spawned(std::move(other)); // what stood here before goes back now
        return *this;
    }
    ~Spawned();

    Ref<SceneObject> get() const { return m_instance; }
    SceneObject* operator->() const { return m_instance.operator->(); }
    explicit operator bool() const { return bool(m_instance); }
    // From now on whoever calls Despawn gives it back.
    Ref<SceneObject> Release() { return std::exchange(m_instance, nullptr); }
private:
    Ref<SceneObject> m_instance;
};

// A used instance made as new: active, every node and listed field as in the template. OnCreate and OnStart run again, so
// no class has to know that it is pooled: what the first OnCreate has registered fell silent with Despawn. Without a
// template the answer is empty.
Spawned Spawn(const Asset<Template>& original, Ref<SceneObject> parent = {});

// Hides it, takes it out of its parent, ends its tweens and routines and turns all Refs to it absent. What wasn't spawned is
// destroyed. Giving back twice does nothing. An instance below a destroyed object dies with it.
void Despawn(Ref<SceneObject> instance);

void ClearSpawnPool(const Asset<Template>& original); // destroys what waits of this one
void LimitSpawnPool(const Asset<Template>& original,
                    int most); // so many wait for their next use, the rest is destroyed
void ClearSpawnPools();
} // namespace engine
