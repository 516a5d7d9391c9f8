#include "game/world/World.h"

#include "game/world/ForestAreaCtrller.h"

namespace game {
void RegisterWorldTypes()
{
    engine::Classes<Component>::Add<ForestAreaCtrller, TreeCtrller>();
}
} // namespace game
