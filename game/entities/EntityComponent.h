#pragma once
#include "framework/Engine.h"

namespace game {
class EntityMonoBase;

// A part of an entity: pack, triggers, paths, queues. Parts are ticked in the order of adding, before the entity itself.
class EntityComponent : public Object {
public:
    int ownerId() const; // -1 without an owner

    virtual void InitComponent(EntityMonoBase& owner);
    virtual void DoStart() {}                     // once, in the entity's first tick
    virtual void DoTick(float /*seconds*/) {}     // while the entity is active
    virtual void DoClean() { m_Owner = nullptr; } // once, when the entity goes
protected:
    Ref<EntityMonoBase> m_Owner;
};
} // namespace game
