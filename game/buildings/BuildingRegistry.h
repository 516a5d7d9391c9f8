#pragma once
#include <map>
#include <vector>

#include "framework/Engine.h"
#include "game/ids/Ids.h"

namespace game {
class BuildingCtrller;
class ParticleCtrller;

// The buildings of the current map: all that stand there, and those that are open.
class BuildingRegistry {
public:
    Ref<BuildingCtrller> GetBuildingById(BuildingId buildingId) const; // open or not
    Ref<BuildingCtrller> GetAcitveBuilding(BuildingId buildingId) const;
    std::vector<Ref<BuildingCtrller>> GetActiveBuildings(Vec3 near, float metres) const;
    int GetActiveBuildingsCount() const; // without some that are open from the beginning

    // By a building that opens, and then so that those which wait for it look again.
    void RegisterActiveBuilding(BuildingId buildingId, BuildingCtrller& building);
    void CheckRelativeShow(int entityId);
    void LoadBuildings(const SceneObject& world); // when a world has come
    void ShowBoost(bool isOn);                    // over the factories
protected:
    void CleanBuildings();
private:
    std::vector<Ref<BuildingCtrller>> m_AllBuildings;
    std::map<BuildingId, Ref<BuildingCtrller>> m_DicAllBuildingsByBuildId, m_DictActiveBuildings;
    std::vector<Ref<ParticleCtrller>> m_BuildingBoosts;
};
} // namespace game
