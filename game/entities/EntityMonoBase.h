#pragma once
#include <memory>
#include <utility>
#include <vector>

#include "game/entities/EntityComponent.h"

namespace game {
enum class EntityStateEnum { None, BeforeStart, WaitingActive, Active, WaitingDestory, Destroyed };

// Base class of all actors in the world: buildings, characters, boats. EntityMgr ticks them once a frame, even while
// their object is inactive. Their life cycle: registered, started, possibly waiting for activation, active, waiting for
// removal, removed.
class EntityMonoBase : public Component {
    COMPONENT(EntityMonoBase, Component, m_DestroyOnRemove)
public:
    virtual void Register(bool manualActive); // subclasses call it first, then add their parts
    virtual void OnDesotrySelf();             // requests the removal, which follows in the next tick
    virtual void StartLogic();
    virtual void TickOnActive(float /*seconds*/) {}

    template <class T, class... A> T& AddComponent(A&&... arguments)
    {
        auto made = std::make_unique<T>(std::forward<A>(arguments)...);
        T& component = *made;
        component.InitComponent(*this);
        m_Components.push_back(std::move(made));
        return component;
    }
    template <class T> Ref<T> FindComponent() const
    {
        for (const auto& component : m_Components)
            if (T* const found = dynamic_cast<T*>(component.get()))
                return *found;
        return nullptr;
    }

    void SetLogicActive();                                      // ends the wait for manual activation
    static void DestorySelf(const Ref<EntityMonoBase>& entity); // no-op if it is gone or already waiting for removal

    int entityID() const { return m_EntityId; }
    bool destroyOnRemove() const { return m_DestroyOnRemove; }
private:
    friend class EntityMgr;
    void TickLogic(float seconds);

    int m_EntityId = -1;
    bool m_DestroyOnRemove = true; // false: only this component is removed, not its object
    bool m_IsMannulActive = false;
    EntityStateEnum m_EntityState = EntityStateEnum::None;
    std::vector<std::unique_ptr<EntityComponent>> m_Components;
};
} // namespace game
