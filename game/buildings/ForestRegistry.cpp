#include "game/buildings/ForestRegistry.h"

#include <algorithm>
#include <limits>
#include <unordered_set>

#include "game/buildings/BuildingCtrller.h"
#include "game/buildings/FarmMgr.h"
#include "game/buildings/ForestAreaCtrller.h"
#include "game/nature/TreeComparer.h"

namespace game {
void ForestRegistry::RegisterForest(BuildingId forestId, Trees trees)
{
    if (!GetAreaTrees(forestId))
        m_ActiveForests.emplace_back(forestId, std::move(trees));
}

const ForestRegistry::Trees* ForestRegistry::GetAreaTrees(BuildingId forestId) const
{
    const auto found = std::ranges::find(m_ActiveForests, forestId, &std::pair<BuildingId, Trees>::first);
    return found == m_ActiveForests.end() ? nullptr : &found->second;
}

void ForestRegistry::RegisterWoodStore(BuildingId storeId, std::vector<Ref<ForestAreaCtrller>> forests)
{
    if (!forests.empty())
        m_DictStoreForests.emplace(storeId, std::move(forests));
}

Vec3 ForestRegistry::GetStoreBackPos(BuildingId storeId) const
{
    const auto forests = m_DictStoreForests.find(storeId);
    return forests == m_DictStoreForests.end() ? Vec3(0) : forests->second.front()->TransIn()->position();
}

void ForestRegistry::ShowChopDesire(int worker, Ref<TreeCtrller> tree) { m_DictChopDesires.emplace(worker, tree); }

Ref<TreeCtrller> ForestRegistry::GetRoleChopDesireTree(int worker) const
{
    const auto found = m_DictChopDesires.find(worker);
    return found == m_DictChopDesires.end() ? nullptr : found->second;
}

Ref<TreeCtrller> ForestRegistry::FindAvailable(const Trees& trees) const
{
    std::unordered_set<Ref<TreeCtrller>, TreeComparer, TreeComparer> taken;
    for (const auto& [worker, tree] : m_DictChopDesires)
        taken.insert(tree);
    const auto found = std::ranges::find_if(
        trees, [&](const Ref<TreeCtrller>& tree) { return tree && tree->IsTreeChoppable() && !taken.contains(tree); });
    return found == trees.end() ? nullptr : *found;
}

Ref<TreeCtrller> ForestRegistry::GetNearestAvailableTree(BuildingId storeId, Vec3 from) const
{
    if (const auto own = m_DictStoreForests.find(storeId); own != m_DictStoreForests.end()) {
        for (const Ref<ForestAreaCtrller>& forest : own->second)
            if (const Ref<TreeCtrller> tree = forest ? FindAvailable(forest->trees()) : nullptr)
                return tree;
        return nullptr;
    }
    const Trees* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (const auto& [id, trees] : m_ActiveForests) {
        const Ref<BuildingCtrller> forest = FarmMgr::S().GetAcitveBuilding(id);
        const float distance = forest ? glm::distance(forest->position(), from) : least;
        if (distance < least) {
            least = distance;
            nearest = &trees;
        }
    }
    return nearest ? FindAvailable(*nearest) : nullptr;
}

void ForestRegistry::CleanForests()
{
    m_ActiveForests.clear();
    m_DictStoreForests.clear();
    m_DictChopDesires.clear();
}
} // namespace game
