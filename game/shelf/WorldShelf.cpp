#include "game/shelf/WorldShelf.h"

#include "game/shelf/GridMono.h"
#include "game/shelf/ItemMaterialCtller.h"
#include "game/shelf/LongTextNumberCounter.h"
#include "game/shelf/PathLines.h"
#include "game/shelf/RoleAIPath.h"
#include "game/shelf/TorqueDrive.h"
#include "game/shelf/TriggerPopCtrl.h"
#include "game/shelf/UIDemo.h"
#include "game/shelf/Waypoint.h"

namespace game {
void RegisterWorldShelfTypes()
{
    engine::Classes<Component>::Add<ClippingPlane, GridMono, ItemMaterialCtller, LongTextNumberCounter, PathLines,
                                    RoleAIPath, TorqueDrive, TriggerPopCtrl, UIDemo, Waypoint>();
}
} // namespace game
