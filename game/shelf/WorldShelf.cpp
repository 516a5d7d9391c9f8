#include "game/shelf/WorldShelf.h"

#include "game/shelf/ItemMaterialCtller.h"
#include "game/shelf/LongTextNumberCounter.h"
#include "game/shelf/RoleAIPath.h"
#include "game/shelf/TorqueDrive.h"
#include "game/shelf/TriggerPopCtrl.h"
#include "game/shelf/UIDemo.h"

namespace game {
void RegisterWorldShelfTypes()
{
    engine::Classes<Component>::Add<ClippingPlane, ItemMaterialCtller, LongTextNumberCounter, RoleAIPath, TorqueDrive,
                                    TriggerPopCtrl, UIDemo>();
}
} // namespace game
