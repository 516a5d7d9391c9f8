#include "game/entities/EntityMonoBase.h"

#include "game/entities/EntityMgr.h"

namespace game {
int EntityComponent::ownerId() const { return m_Owner ? m_Owner->entityID() : -1; }
void EntityComponent::InitComponent(EntityMonoBase& owner) { m_Owner = owner; }

void EntityMonoBase::Register(bool manualActive)
{
    m_EntityState = EntityStateEnum::BeforeStart;
    m_EntityId = EntityMgr::S().RegisterEntity(*this);
    m_IsMannulActive = manualActive;
}

void EntityMonoBase::OnDesotrySelf() { m_EntityState = EntityStateEnum::WaitingDestory; }

void EntityMonoBase::DestorySelf(const Ref<EntityMonoBase>& entity)
{
    if (entity && entity->m_EntityState < EntityStateEnum::WaitingDestory)
        entity->OnDesotrySelf();
}

void EntityMonoBase::SetLogicActive()
{
    if (m_EntityState == EntityStateEnum::WaitingActive)
        m_EntityState = EntityStateEnum::Active;
}

void EntityMonoBase::StartLogic()
{
    for (std::size_t i = 0; i < m_Components.size(); ++i)
        m_Components[i]->DoStart();
}

void EntityMonoBase::TickLogic(float seconds)
{
    switch (m_EntityState) {
    case EntityStateEnum::BeforeStart:
        m_EntityState = m_IsMannulActive ? EntityStateEnum::WaitingActive : EntityStateEnum::Active;
        StartLogic();
        break;
    case EntityStateEnum::Active:
        for (std::size_t i = 0; i < m_Components.size(); ++i) // a component may add others
            m_Components[i]->DoTick(seconds);
        TickOnActive(seconds);
        break;
    case EntityStateEnum::WaitingDestory:
        m_EntityState = EntityStateEnum::Destroyed;
        for (const auto& component : m_Components)
            Guard(ClassName(*component), [&] { component->DoClean(); });
        EntityMgr::S().UnRegisterEntity(*this);
        break;
    default: break;
    }
}
} // namespace game
