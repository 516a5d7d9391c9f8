#include "game/records/EmployeeData.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "framework/data/LanguageTable.h"

namespace game {
std::string ManagerInfoRecorder::GetProgressText() const
{
    return IsLevelMax() ? TDLanguageTable::Get("Tips_max") : engine::Format("{0}/{1}", ticket, nextPrice());
}

int ManagerInfoRecorder::Upgrade()
{
    const int before = lvl;
    for (; IsUpable(); ++lvl)
        ticket -= nextPrice();
    return lvl - before;
}

BuildingEmpData& EmployeeData::AddBuildingNewEmp(BuildingId buildingId, UpgradeId upgradeId)
{
    if (BuildingEmpData* workers = GetBuildingEmpDataById(upgradeId))
        return *workers;
    BuildingEmpData& workers = lstBuidlingEmp.emplace_back();
    workers.index = upgradeId;
    workers.buildingId = buildingId;
    return workers;
}

float EmployeeData::secondsSavedByManager(BuildingId buildingId)
{
    const ManagerInfoRecorder* const manager = GetMgrData(buildingId);
    return manager ? valueAtLevel(Define::MGR_INCOME_REDUCES, manager->lvl) : 0;
}

ManagerInfoRecorder& EmployeeData::AddMgrTickets(BuildingId index, int tickets)
{
    if (ManagerInfoRecorder* const manager = GetMgrData(index)) {
        manager->ticket += tickets;
        return *manager;
    }
    ManagerInfoRecorder& manager = lstMgrData.emplace_back();
    manager.index = index;
    manager.lvl = 1;
    manager.ticket = tickets - Define::MGR_TICKET_EXPS[0];
    return manager;
}
} // namespace game
