#include "game/shelf/WorldShelf.h"

#include "game/shelf/ButtonHackCommand.h"
#include "game/shelf/GridMono.h"
#include "game/shelf/GuideArrowCommand.h"
#include "game/shelf/ImageFrameAnim.h"
#include "game/shelf/ItemMaterialCtller.h"
#include "game/shelf/LongTextNumberCounter.h"
#include "game/shelf/PathLines.h"
#include "game/shelf/RoleAIPath.h"
#include "game/shelf/TorqueDrive.h"
#include "game/shelf/TriggerPopCtrl.h"
#include "game/shelf/UIDemo.h"
#include "game/shelf/Waypoint.h"
#include "game/tutorial/GuideRegistry.h"

namespace game {
void RegisterWorldShelfTypes()
{
    engine::Classes<Component>::Add<ClippingPlane, GridMono, ImageFrameAnim, ItemMaterialCtller, LongTextNumberCounter,
                                    PathLines, RoleAIPath, TorqueDrive, TriggerPopCtrl, UIDemo, Waypoint>();
    AddCommand("ButtonHackCommand", StepEnds::Later, &ButtonHackCommand::OnStart);
    AddCommand("EventButtonHackCommand", StepEnds::Later, &ButtonHackCommand::OnStartFromEvent);
    AddCommand("GuideArrowCommand", StepEnds::Never, &GuideArrowCommand::OnStart);
}
} // namespace game
