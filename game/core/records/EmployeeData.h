#pragma once
#include "engine/base/Fields.h"
#include "game/core/records/FindRecord.h"

namespace game {
class BuildingEmpData : public engine::Object {
public:
    int index = 0; // the building's upgrade for its number of workers
    int buildingId = 0;
    int empCount = 0;
    RECORD(BuildingEmpData, index, buildingId, empCount)
};

class ManagerInfoRecorder : public engine::Object {
public:
    int index = 0;  // the manager's id, which is that of the building
    int ticket = 0; // towards the next level
    int lvl = 0;    // 1 to 8
    RECORD(ManagerInfoRecorder, index, ticket, lvl)
};

struct EmployeeData {
    std::vector<BuildingEmpData> lstBuidlingEmp;
    std::vector<ManagerInfoRecorder> lstMgrData;
    RECORD(EmployeeData, lstBuidlingEmp, lstMgrData)

    BuildingEmpData* GetBuildingEmpDataById(int upgradeId)
    {
        return FindRecord(lstBuidlingEmp, &BuildingEmpData::index, upgradeId);
    }
    BuildingEmpData& AddBuildingNewEmp(int buildingId, int upgradeId);
    ManagerInfoRecorder* GetMgrData(int index) { return FindRecord(lstMgrData, &ManagerInfoRecorder::index, index); }
    void CleanData() { lstBuidlingEmp.clear(); } // managers come along to the next map
};

// A new one is without workers.
inline BuildingEmpData& EmployeeData::AddBuildingNewEmp(int buildingId, int upgradeId)
{
    if (BuildingEmpData* workers = GetBuildingEmpDataById(upgradeId))
        return *workers;
    BuildingEmpData& workers = lstBuidlingEmp.emplace_back();
    workers.index = upgradeId;
    workers.buildingId = buildingId;
    return workers;
}
} // namespace game
