#include "game/people/Characters.h"

#include "engine/physics/Physics.h"
#include "game/people/EmpManagerCtrller.h"
#include "game/people/PathFindMgr.h"
#include "game/people/PlayerCtrller.h"
#include "game/roles/RoleFarmTriggerCtrller.h"

namespace game {
void RegisterCharacterTypes()
{
    engine::Classes<Component>::Add<EmpCarrierCtrller, EmpManagerCtrller, EmpTimberCtrller, PathFindMgr, PlayerCtrller,
                                    RoleAnimSO, RoleFarmTriggerCtrller, RoleWorkerCtrller>();
    engine::SetCollision("Emp", "Emp", false); // path finding doesn't avoid people, so they must not block each other
    engine::SetCollision("Emp", "Player", false);
}
} // namespace game
