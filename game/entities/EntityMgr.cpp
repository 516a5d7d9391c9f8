#include "game/entities/EntityMgr.h"

#include <algorithm>

#include "engine/scene/Profile.h"
#include "game/entities/EntityMonoBase.h"

namespace game {
int EntityMgr::RegisterEntity(EntityMonoBase& entity)
{
    m_Entities.push_back(entity);
    m_DictEntities[m_Counter] = entity;
    return m_Counter++;
}

void EntityMgr::UnRegisterEntity(EntityMonoBase& entity)
{
    m_DictEntities.erase(entity.entityID());
    std::ranges::replace(m_Entities, Ref(entity), Ref<EntityMonoBase>());
    if (entity.destroyOnRemove())
        entity.object().Destroy();
    else
        entity.Destroy();
}

void EntityMgr::TickOne(std::size_t index, float seconds)
{
    if (const Ref<EntityMonoBase> entity = m_Entities[index]; entity && !entity->object().isDying())
        Guard(entity->type().name, [&] {
            const engine::Profile::Scope scope(entity->type().name, "tick");
            entity->TickLogic(seconds);
        });
}

// Entities that register during the pass are ticked in it, too. Those whose object has been destroyed are dropped.
void EntityMgr::Tick(float seconds)
{
    for (std::size_t i = 0; i < m_Entities.size(); ++i)
        TickOne(i, seconds);
    std::erase_if(m_Entities, [](const Ref<EntityMonoBase>& entity) { return !entity; });
    std::erase_if(m_DictEntities, [](const auto& entry) { return !entry.second; });
}

void EntityMgr::CleanEntities()
{
    for (std::size_t i = 0; i < m_Entities.size(); ++i)
        Guard("EntityMgr", [&] { EntityMonoBase::DestorySelf(m_Entities[i]); });
}

Ref<EntityMonoBase> EntityMgr::FindEntityById(int id) const
{
    const auto found = m_DictEntities.find(id);
    return found == m_DictEntities.end() ? nullptr : found->second;
}
} // namespace game
