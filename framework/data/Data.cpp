#include "framework/data/Data.h"

#include "engine/base/Classes.h"
#include "framework/data/AutoSaveMgr.h"

namespace game {
void RegisterDataTypes()
{
    engine::Classes<Component>::Add<AutoSaveMgr>();
}
} // namespace game
