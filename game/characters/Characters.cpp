#include "game/characters/Characters.h"

#include "engine/physics/Physics.h"
#include "game/characters/EmpManagerCtrller.h"
#include "game/characters/PathFindMgr.h"
#include "game/characters/PlayerCtrller.h"
#include "game/characters/RoleFarmTriggerCtrller.h"
#include "game/characters/VehicleCtrller.h"
#include "game/characters/VehicleMgr.h"
#include "game/core/StartSteps.h"

namespace game {
void RegisterCharacterTypes()
{
    engine::Classes<Component>::Add<EmpCarrierCtrller, EmpManagerCtrller, EmpTimberCtrller, PathFindMgr, PlayerCtrller,
                                    RoleAnimSO, RoleFarmTriggerCtrller, RoleWorkerCtrller, Segment, VehicleCtrller>();
    engine::SetCollision("Emp", "Emp", false); // paths don't lead around people
    engine::SetCollision("Emp", "Player", false);
    for (const char* const layer :
         {"Building", "Default", "Emp", "Ground", "Vehicle"}) // its road is free but for the player
        engine::SetCollision("Vehicle", layer, false);
    StartSteps::Set(StartStep::Vehicles, [] { VehicleMgr::S().Init(); });
    StartSteps::Set(StartStep::Paths, [] { PathFindMgr::S().ScanWorld(true); });
}
} // namespace game
