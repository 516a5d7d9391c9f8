#pragma once
#include <string>

#include "engine/base/Fields.h"
#include "game/ids/Define.h"
#include "game/ids/Ids.h"
#include "game/records/FindRecord.h"

namespace game {
class BuildingEmpData : public engine::Object {
public:
    UpgradeId index{}; // the building's upgrade for its number of workers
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
    // In tickets; there is none at the top.
    int nextPrice() const { return Define::MGR_TICKET_EXPS[std::size_t(std::max(lvl, 0))]; }
    bool IsUpable() const { return !IsLevelMax() && ticket >= nextPrice(); }
    float GetProgress() const { return IsLevelMax() ? 1 : float(ticket) / float(nextPrice()); }
    std::string GetProgressText() const; // "5/8"
    int Upgrade();                       // as many levels as his tickets pay for: how many
};

// What a manager of a level has of a list; beyond its end the last one.
template <class T, std::size_t N> T OfLevel(const std::array<T, N>& levels, int level)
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
    BuildingEmpData& AddBuildingNewEmp(BuildingId buildingId, UpgradeId upgradeId); // a new one is without workers
    ManagerInfoRecorder* GetMgrData(BuildingId index)
    {
        return FindRecord(lstMgrData, &ManagerInfoRecorder::index, index);
    }
    float SecondsSavedAt(BuildingId buildingId);                       // by its manager, with each product
    ManagerInfoRecorder& AddMgrTickets(BuildingId index, int tickets); // the first one hires him
    void CleanData() { lstBuidlingEmp.clear(); }                       // managers come along to the next map
};
} // namespace game
