#include "framework/extras/core/AppLoopMgr.h"

namespace game {
void AppLoopMgr::OnFrame(float)
{
    std::erase_if(m_onUpdate, [](const Run<>& call) { return !call; });
    const std::vector<Run<>> calls = m_onUpdate; // changes apply from the next frame on
    Guard("AppLoopMgr.onUpdate", [&calls] {
        for (const Run<>& call : calls)
            call();
    });
}
} // namespace game
