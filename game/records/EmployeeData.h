#pragma once
#include <string>

#include "engine/base/Fields.h"
#include "game/ids/Define.h"
#include "game/ids/Ids.h"
#include "game/records/FindRecord.h"

namespace game {
class BuildingEmpData : public engine::Object {
public:
    UpgradeId index{}; // the upgrade that sets the building's number of workers
    BuildingId buildingId{};
    int empCount = 0;
    RECORD(BuildingEmpData, index, buildingId, empCount)
};

class ManagerInfoRecorder : public engine::Object {
public:
    BuildingId index{};
    int ticket = 0; // towards the next level
    int lvl = 0;    // 1 to 8
    RECORD(ManagerInfoRecorder, index, ticket, lvl)

    bool IsLevelMax() const { return lvl >= int(Define::MGR_TICKET_EXPS.size()); }
    // In tickets. Must not be called at the top level.
    int nextPrice() const { return Define::MGR_TICKET_EXPS[std::size_t(std::max(lvl, 0))]; }
    bool IsUpable() const { return !IsLevelMax() && ticket >= nextPrice(); }
    float GetProgress() const { return IsLevelMax() ? 1 : float(ticket) / float(nextPrice()); }
    std::string GetProgressText() const; // "5/8"
    int Upgrade();                       // buys as many levels as the tickets allow and returns their number
};

// Value for a manager's level; levels beyond the list use its last value.
template <class T, std::size_t N> T valueAtLevel(const std::array<T, N>& levels, int level)
{
    return levels[std::size_t(std::clamp(level, 1, int(N))) - 1];
}

struct EmployeeData {
    std::vector<BuildingEmpData> lstBuidlingEmp;
    std::vector<ManagerInfoRecorder> lstMgrData;
    RECORD(EmployeeData, lstBuidlingEmp, lstMgrData)

    BuildingEmpData* GetBuildingEmpDataById(UpgradeId upgradeId)
    {
        return FindRecord(lstBuidlingEmp, &BuildingEmpData::index, upgradeId);
    }
    BuildingEmpData& AddBuildingNewEmp(BuildingId buildingId, UpgradeId upgradeId); // a new record has no workers
    ManagerInfoRecorder* GetMgrData(BuildingId index)
    {
        return FindRecord(lstMgrData, &ManagerInfoRecorder::index, index);
    }
    float secondsSavedByManager(BuildingId buildingId);                // per product, thanks to the building's manager
    ManagerInfoRecorder& AddMgrTickets(BuildingId index, int tickets); // the first tickets hire the manager
    void CleanData() { lstBuidlingEmp.clear(); }                       // managers are kept for the next map
};
} // namespace game
