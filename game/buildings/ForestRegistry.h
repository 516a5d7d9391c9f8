#pragma once
#include <map>
#include <vector>

#include "framework/Engine.h"
#include "game/ids/Ids.h"

namespace game {
class ForestAreaCtrller;
class TreeCtrller;

// The trees and rocks of the current map, and which worker is heading for which one.
class ForestRegistry {
public:
    using Trees = std::vector<Ref<TreeCtrller>>;

    void RegisterForest(BuildingId forestId, Trees trees); // by its building id
    const Trees* GetAreaTrees(BuildingId forestId) const;  // null if it isn't registered
    // A store whose workers use only these forests, and return to the entrance of the first one.
    void RegisterWoodStore(BuildingId storeId, std::vector<Ref<ForestAreaCtrller>> forests);
    Vec3 GetStoreBackPos(BuildingId storeId) const;

    void ShowChopDesire(int worker, Ref<TreeCtrller> tree); // reserves it for this worker
    Ref<TreeCtrller> GetRoleChopDesireTree(int worker) const;
    void CleanChopDesire(int worker) { m_DictChopDesires.erase(worker); }
    Ref<TreeCtrller> GetNearestAvailableTree(BuildingId storeId, Vec3 from) const;
protected:
    void CleanForests();
private:
    Ref<TreeCtrller> FindAvailable(const Trees& trees) const;

    std::vector<std::pair<BuildingId, Trees>> m_ActiveForests; // in order of registration
    std::map<BuildingId, std::vector<Ref<ForestAreaCtrller>>> m_DictStoreForests;
    std::map<int, Ref<TreeCtrller>> m_DictChopDesires;
};
} // namespace game
