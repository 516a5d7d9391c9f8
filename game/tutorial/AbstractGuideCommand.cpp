#include "game/tutorial/AbstractGuideCommand.h"

#include "game/tutorial/Guide.h"

namespace game {
void AbstractGuideCommand::Start(GuideStep& step)
{
    m_GuideStep = step;
    if (!std::exchange(m_IsRunning, true))
        OnStart();
}

void AbstractGuideCommand::Finish(bool forceClean)
{
    if (!std::exchange(m_IsRunning, false))
        return;
    OnFinish(forceClean);
    engine::ForgetRefs(*this);
}

void AbstractGuideCommand::FinishStep()
{
    if (m_GuideStep)
        m_GuideStep->OnCommandFinish();
}

int AbstractGuideCommand::stepID() const { return m_GuideStep ? m_GuideStep->stepID() : 0; }
} // namespace game
