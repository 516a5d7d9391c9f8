#include "framework/core/Core.h"

#include "framework/core/AppLoopMgr.h"
#include "framework/core/DebugLogger.h"
#include "framework/core/SceneObjectPool.h"
#include "framework/core/ShowFps.h"
#include "framework/core/Timer.h"

namespace game {
void RegisterCoreTypes()
{
    engine::Classes<Component>::Add<AppLoopMgr, DebugLogger, SceneObjectPoolMgr, ShowFps, Timer>();
}
} // namespace game
