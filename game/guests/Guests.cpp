#include "game/guests/Guests.h"

#include "game/entities/FrameAnim.h"
#include "game/guests/CarEngine.h"
#include "game/guests/CustomerMgr.h"
#include "game/guests/GroupMoveCtrller.h"
#include "game/guests/Interactions.h"
#include "game/guests/SmoothAgentMovement.h"
#include "game/guests/TrafficMgr.h"
#include "game/nature/Interaction_Base.h"
#include "game/nature/RandomForestGen.h"

namespace game {
void RegisterGuestTypes()
{
    engine::Classes<Component>::Add<CarEngine, CustomerCtrller, CustomerMgr, InteractableBuildingCtrller,
                                    GroupMoveCtrller, Interaction_Stone, Interaction_Tree, Intersection,
                                    PlayableInteractionCtrller, PlayableInterMono, RandomForestGen, ShopBuildingCtrller,
                                    ShopInteractPointCtrller, SitInteractionCtrller, SmoothAgentMovement,
                                    SpriteRenderFrameAnim, TrafficMgr, VehicleAI, WallInteractionCtrller, WheelDrive>();
}
} // namespace game
