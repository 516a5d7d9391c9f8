#include "game/buildings/BuildingRegistry.h"

#include <algorithm>

#include "framework/core/Log.h"
#include "game/buildings/BuildingCtrller.h"
#include "game/entities/EffectControl.h"
#include "game/records/WorldInfoMgr.h"
#include "game/tables/BuildingTables.h"

namespace game {
using Buildings = std::map<BuildingId, Ref<BuildingCtrller>>;

static Ref<BuildingCtrller> Find(const Buildings& buildings, BuildingId id)
{
    const auto found = buildings.find(id);
    return found == buildings.end() ? nullptr : found->second;
}

Ref<BuildingCtrller> BuildingRegistry::GetBuildingById(BuildingId buildingId) const
{
    return Find(m_DicAllBuildingsByBuildId, buildingId);
}

Ref<BuildingCtrller> BuildingRegistry::GetAcitveBuilding(BuildingId buildingId) const
{
    return Find(m_DictActiveBuildings, buildingId);
}

int BuildingRegistry::GetActiveBuildingsCount() const
{
    constexpr int INITIALLY_OPEN = 6;
    return int(m_DictActiveBuildings.size()) - INITIALLY_OPEN;
}

// A faulty building is logged and doesn't affect the others.
void BuildingRegistry::LoadBuildings(const SceneObject& world)
{
    m_AllBuildings = world.FindAllBelow<BuildingCtrller>();
    for (const Ref<BuildingCtrller>& building : m_AllBuildings) {
        m_DicAllBuildingsByBuildId.emplace(building->buildingId(), building);
        Guard(building->object().name(), [&building] { building->Register(true); });
    }
}

void BuildingRegistry::RegisterActiveBuilding(BuildingId buildingId, BuildingCtrller& building)
{
    if (!m_DictActiveBuildings.emplace(buildingId, building).second) {
        Log::e("mono component error, the same id {0} exist on {1}", buildingId, building.object().name());
        return;
    }
    if (!TDFactoryConfTable::Find(buildingId))
        return;
    const Ref<ParticleCtrller> boost = EffectControl::S().PlayPosEffect("Pre_EffBoost", building.position());
    if (!boost)
        return;
    boost->object().SetAngles({-90, building.object().angles().y, 0});
    boost->SetMaxTimeUseless();
    boost->object().SetActive(WorldInfoMgr::data().boostData.boostLeftTime > 0);
    m_BuildingBoosts.push_back(boost);
}

void BuildingRegistry::CheckRelativeShow(int entityId)
{
    const auto isSameEntity = [entityId](const Ref<BuildingCtrller>& before) {
        return before && before->entityID() == entityId;
    };
    for (const Ref<BuildingCtrller>& building : std::vector(m_AllBuildings))
        if (building && std::ranges::any_of(building->preBuildings(), isSameEntity))
            Guard(building->object().name(), [&building] { building->DoOnPreBuildingActivate(); });
}

void BuildingRegistry::ShowBoost(bool isOn)
{
    for (const Ref<ParticleCtrller>& boost : m_BuildingBoosts)
        if (boost) {
            boost->object().SetActive(isOn);
            boost->SetMaxTimeUseless();
        }
}

void BuildingRegistry::CleanBuildings()
{
    for (const Ref<ParticleCtrller>& boost : m_BuildingBoosts)
        if (boost)
            boost->DestroyEffect();
    m_BuildingBoosts.clear();
    m_AllBuildings.clear();
    m_DicAllBuildingsByBuildId.clear();
    m_DictActiveBuildings.clear();
}
} // namespace game
