#include "game/extras/GameExtras.h"

#include "game/extras/ButtonHackCommand.h"
#include "game/extras/GridMono.h"
#include "game/extras/GuideArrowCommand.h"
#include "game/extras/ImageFrameAnim.h"
#include "game/extras/ItemMaterialCtller.h"
#include "game/extras/LongTextNumberCounter.h"
#include "game/extras/PathLines.h"
#include "game/extras/RoleAIPath.h"
#include "game/extras/TorqueDrive.h"
#include "game/extras/TriggerPopCtrl.h"
#include "game/extras/UIDemo.h"
#include "game/extras/Waypoint.h"
#include "game/tutorial/GuideRegistry.h"

namespace game {
void RegisterGameExtrasTypes()
{
    engine::Classes<Component>::Add<ClippingPlane, GridMono, ImageFrameAnim, ItemMaterialCtller, LongTextNumberCounter,
                                    PathLines, RoleAIPath, TorqueDrive, TriggerPopCtrl, UIDemo, Waypoint>();
    AddCommand("ButtonHackCommand", StepEnds::Later, &ButtonHackCommand::OnStart);
    AddCommand("EventButtonHackCommand", StepEnds::Later, &ButtonHackCommand::OnStartFromEvent);
    AddCommand("GuideArrowCommand", StepEnds::Never, &GuideArrowCommand::OnStart);
}
} // namespace game
