#pragma once
#include "framework/Engine.h"

namespace game {
class EntityMonoBase;

// A part of an entity, such as its pack, triggers, paths or queues. Parts are ticked in the order in which they were
// added, before the entity itself.
class EntityComponent : public Object {
public:
    int ownerId() const; // -1 without an owner

    virtual void InitComponent(EntityMonoBase& owner);
    virtual void DoStart() {}                     // once, in the entity's first tick
    virtual void DoTick(float /*seconds*/) {}     // while the entity is active
    virtual void DoClean() { m_Owner = nullptr; } // once, when the entity is removed
protected:
    Ref<EntityMonoBase> m_Owner;
};
} // namespace game
