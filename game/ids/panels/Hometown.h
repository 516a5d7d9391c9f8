#pragma once
#include "game/ids/panels/Declare.h"

namespace game {
class HometownBuildingInfoRecorder;
}

namespace game::Panels {
PANEL(HometownPanel);
PANEL(HometownUpgradePanel, Ref<HometownBuildingInfoRecorder>, bool); // whether it is yet to be built
} // namespace game::Panels
