#pragma once
#include "framework/core/AppConfig.h"
#include "framework/data/DataRecord.h"

namespace game {
struct GuideMgr {
    // Parts of the game wait until the tutorial has come to them. Without a tutorial they don't.
    static bool IsGuideFinish(int guide)
    {
        return !AppConfig::S().m_IsGuideActive || DataRecord::S().GetBool(Format("guide_{0}", guide));
    }
};
} // namespace game
