#include "game/guidance/Guidance.h"

#include "game/core/StartSteps.h"
#include "game/guidance/FarmGuideMgr.h"
#include "game/guidance/FarmNewArrowMgr.h"
#include "game/guidance/GuideCells.h"
#include "game/guidance/GuideMgr.h"
#include "game/guidance/GuidePanels.h"

namespace game {
void RegisterGuidanceTypes()
{
    engine::Classes<Component>::Add<FarmGuideMgr, FarmNewArrowMgr, GuideHandPanel, GuideHumanPanel, GuideJoystickPanel,
                                    GuideMaskPanel, GuideTalkPanel, GuideWordPanel>();
    RegisterTriggers();
    RegisterCommands();
    RegisterWidgetCommands();
    RegisterWorldCommands();
    StartSteps::Set(StartStep::GuideArrows, [] { FarmGuideMgr::S().Init(); });
    StartSteps::Set(StartStep::NewArrows, [] { FarmNewArrowMgr::S().Init(); });
    StartSteps::Set(StartStep::Guide, [] { GuideMgr::S().StartGuideTrack(); });
}
} // namespace game
