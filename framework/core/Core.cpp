/*
 * Makes the components of the framework's core known to the engine's class registry.
 */
#include "framework/core/Core.h"

#include "framework/core/DebugLogger.h"
#include "framework/core/ShowFps.h"
#include "framework/core/Timer.h"

namespace game {
void RegisterCoreTypes() { engine::Classes<Component>::Add<DebugLogger, ShowFps, Timer>(); }
} // namespace game
