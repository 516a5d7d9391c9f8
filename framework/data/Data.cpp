#include "framework/data/Data.h"

#include "engine/base/Classes.h"
#include "framework/core/AbstractApplicationMgr.h"
#include "framework/data/AudioMgr.h"
#include "framework/data/AutoSaveMgr.h"
#include "framework/data/I18Mgr.h"

namespace game {
void RegisterDataTypes()
{
    engine::Classes<Component>::Add<AudioMgr, AutoSaveMgr>();
    ApplicationBase::initLanguage = [] { I18Mgr::S().Init(); };
}
} // namespace game
