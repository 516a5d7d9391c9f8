#include "framework/core/Core.h"

#include "framework/core/AppLoopMgr.h"
#include "framework/core/Timer.h"

namespace game {
void RegisterCoreTypes()
{
    engine::Classes<Component>::Add<AppLoopMgr, Timer>();
}
} // namespace game
