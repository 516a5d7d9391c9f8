#pragma once
#include <map>
#include <vector>

#include "framework/Engine.h"

namespace game {
class ForestAreaCtrller;
class TreeCtrller;

// Where raw material stands on the current map, and which worker goes for which tree.
class ForestRegistry {
public:
    using Trees = std::vector<Ref<TreeCtrller>>;

    void RegisterForest(int forestId, Trees trees); // by its building id
    const Trees* GetAreaTrees(int forestId) const;  // null: nobody has registered it
    // A store whose workers fell in these forests only, and come back to the first one's entrance.
    void RegisterWoodStore(int storeId, std::vector<Ref<ForestAreaCtrller>> forests);
    Vec3 GetStoreBackPos(int storeId) const;

    void ShowChopDesire(int worker, Ref<TreeCtrller> tree); // his, so that nobody else goes there
    Ref<TreeCtrller> GetRoleChopDesireTree(int worker) const;
    void CleanChopDesire(int worker) { m_DictChopDesires.erase(worker); }
    Ref<TreeCtrller> GetNearestAvailableTree(int storeId, Vec3 from) const;
protected:
    void CleanForests();
private:
    Ref<TreeCtrller> FindAvailable(const Trees& trees) const;

    std::vector<std::pair<int, Trees>> m_ActiveForests; // in the order of their registration
    std::map<int, std::vector<Ref<ForestAreaCtrller>>> m_DictStoreForests;
    std::map<int, Ref<TreeCtrller>> m_DictChopDesires;
};
} // namespace game
