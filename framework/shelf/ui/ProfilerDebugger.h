#pragma once
#include "engine/ui/Text.h"
#include "framework/Engine.h"
#include "framework/core/ShowFps.h"
#include "framework/shelf/ui/CaptureHelper.h"

namespace game {
// Tells on its own text how the game runs: for a view that a developer puts up.
class ProfilerDebugger : public Component {
    COMPONENT(ProfilerDebugger, Component)
protected:
    void OnFrame(float) override
    {
        if (const Ref<engine::Text> text = object().Find<engine::Text>())
            text->Set("Frame Time: {0:F1} ms\n{1}", 1000.0 / std::max(1, ShowFps::S().fps()), MemoryMgr::S().Figures());
    }
};
} // namespace game
