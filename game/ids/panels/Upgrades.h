#pragma once
#include <vector>

#include "game/ids/Ids.h"
#include "game/ids/panels/Declare.h"

namespace game {
class ManagerInfoRecorder;
// A house that a worker opens, or one more for works.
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
