#pragma once
#include <map>
#include <vector>

#include "framework/Engine.h"
#include "framework/core/Singleton.h"

namespace game {
class EntityMonoBase;

// Knows and ticks all entities, in the order of their registration. A faulty one is logged, and the others go on.
class EntityMgr : public TSingleton<EntityMgr> {
public:
    int RegisterEntity(EntityMonoBase& entity); // returns its id; ids are never used again
    void UnRegisterEntity(EntityMonoBase& entity);
    void Tick(float seconds);
    void TickOne(std::size_t index, float seconds); // of entities()
    void CleanEntities();                           // asks all of them to go

    Ref<EntityMonoBase> FindEntityById(int id) const;
    const std::vector<Ref<EntityMonoBase>>& entities() const { return m_Entities; } // absent where one has left
    bool isEmpty() const { return m_DictEntities.empty(); }
private:
    int m_Counter = 0;
    std::vector<Ref<EntityMonoBase>> m_Entities; // absent where one has left; closed up after each pass
    std::map<int, Ref<EntityMonoBase>> m_DictEntities;
};
} // namespace game
