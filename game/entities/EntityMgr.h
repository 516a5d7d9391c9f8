#pragma once
#include <map>
#include <vector>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
class EntityMonoBase;

// Stores and ticks all entities, in order of registration. An error in one is logged and doesn't affect the others.
class EntityMgr : public TSingleton<EntityMgr> {
public:
    int RegisterEntity(EntityMonoBase& entity); // returns its id; ids are never reused
    void UnRegisterEntity(EntityMonoBase& entity);
    void Tick(float seconds);
    void TickOne(std::size_t index, float seconds); // index in entities()
    void CleanEntities();                           // requests the removal of all of them

    Ref<EntityMonoBase> FindEntityById(int id) const;
    const std::vector<Ref<EntityMonoBase>>& entities() const { return m_Entities; } // null where one was removed
    bool isEmpty() const { return m_DictEntities.empty(); }
private:
    int m_Counter = 0;
    std::vector<Ref<EntityMonoBase>> m_Entities; // null where one was removed; compacted after each pass
    std::map<int, Ref<EntityMonoBase>> m_DictEntities;
};
} // namespace game
