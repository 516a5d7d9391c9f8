#include "game/characters/Characters.h"

#include "game/characters/PlayerCtrller.h"
#include "game/characters/RoleAnimSO.h"

namespace game {
void RegisterCharacterTypes()
{
    engine::Classes<Component>::Add<PlayerCtrller, RoleAnimSO, RoleBaseCtrller>();
}
} // namespace game
