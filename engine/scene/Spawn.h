#pragma once
#include "engine/scene/Template.h"

namespace engine {
// Owns a pooled instance; may be empty.
class Spawned {
public:
    Spawned() = default;
    explicit Spawned(Ref<SceneObject> instance) : m_instance(instance) {}
    Spawned(Spawned&& other) noexcept : m_instance(std::exchange(other.m_instance, nullptr)) {}
    Spawned& operator=(Spawned&& other) noexcept
    {
        std::swap(m_instance, other.m_instance);
        Spawned(std::move(other)); // returns the previous instance to its pool now
        return *this;
    }
    ~Spawned();

    Ref<SceneObject> get() const { return m_instance; }
    SceneObject* operator->() const { return m_instance.operator->(); }
    explicit operator bool() const { return bool(m_instance); }
    // Gives up ownership: the instance must be returned with Despawn.
    Ref<SceneObject> Release() { return std::exchange(m_instance, nullptr); }
private:
    Ref<SceneObject> m_instance;
};

// Reuses a pooled instance, or creates one. Every node and listed field is reset to the template's state, and OnCreate
// and OnStart run again. Classes needn't know about pooling: Despawn has disconnected everything that their first
// OnCreate registered. Returns an empty result if there is no template.
Spawned Spawn(const Asset<Template>& original, Ref<SceneObject> parent = {});

// Returns an instance to its pool: hides it, removes it from its parent, ends its tweens and routines, and makes all
// Refs to it null. Other objects are destroyed. Returning an instance twice does nothing. An instance below a destroyed
// object is destroyed with it.
void Despawn(Ref<SceneObject> instance);

void ClearSpawnPool(const Asset<Template>& original); // destroys the unused instances of this template
void LimitSpawnPool(const Asset<Template>& original,
                    int most); // maximum number of unused instances; others are destroyed
void ClearSpawnPools();
} // namespace engine
