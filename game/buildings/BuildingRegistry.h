#pragma once
#include <map>
#include <vector>

#include "framework/Engine.h"
#include "game/ids/Ids.h"

namespace game {
class BuildingCtrller;
class ParticleCtrller;

// The buildings of the current map: all of them, and those that are open.
class BuildingRegistry {
public:
    Ref<BuildingCtrller> GetBuildingById(BuildingId buildingId) const; // open or not
    Ref<BuildingCtrller> GetAcitveBuilding(BuildingId buildingId) const;
    int GetActiveBuildingsCount() const; // without those that are open from the beginning

    // Called when a building opens: registers it, then makes the buildings that depend on it check their state again.
    void RegisterActiveBuilding(BuildingId buildingId, BuildingCtrller& building);
    void CheckRelativeShow(int entityId);
    void LoadBuildings(const SceneObject& world); // after a world has been loaded
    void ShowBoost(bool isOn);                    // the effect over the factories
protected:
    void CleanBuildings();
private:
    std::vector<Ref<BuildingCtrller>> m_AllBuildings;
    std::map<BuildingId, Ref<BuildingCtrller>> m_DicAllBuildingsByBuildId, m_DictActiveBuildings;
    std::vector<Ref<ParticleCtrller>> m_BuildingBoosts;
};
} // namespace game
