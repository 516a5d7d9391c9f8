#pragma once
#include <vector>

#include "game/ids/Ids.h"
#include "game/ids/panels/Declare.h"

namespace game {
class ManagerInfoRecorder;
// To unlock a building by hiring its worker, or to hire another worker for a workshop.
enum class HireEmpOpenSource { UnlockBuildingEmp, UnlockFactoryEmp };
} // namespace game

// Upgrades, workers and managers.
namespace game::Panels {
PANEL(HomeUpgradePanel);
PANEL(UpgradePanel, std::vector<UpgradeId>, BuildingId);
PANEL(HireEmpPanel, HireEmpOpenSource, int); // the building, or the upgrade
PANEL(MgrListPanel);
PANEL(MgrManagePanel, Ref<ManagerInfoRecorder>);
} // namespace game::Panels
