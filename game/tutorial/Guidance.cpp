#include "game/tutorial/Guidance.h"

#include "game/goals/FarmNewArrowMgr.h"
#include "game/tutorial/FarmGuideMgr.h"
#include "game/tutorial/GuidePanels.h"
#include "game/tutorial/GuideParser.h"

namespace game {
void RegisterGuidanceTypes()
{
    engine::Classes<Component>::Add<FarmGuideMgr, FarmNewArrowMgr, GuideHandPanel, GuideHighlightMask, GuideHumanPanel,
                                    GuideJoystickPanel, GuideMaskPanel, GuideTalkPanel, GuideWordPanel>();
    RegisterTriggers();
    RegisterCommands();
    RegisterWidgetCommands();
    RegisterPlaceCommands();
    RegisterWorldCommands();
}
} // namespace game
