#include "game/tutorial/AbstractGuideCommand.h"

#include "framework/core/Log.h"
#include "game/tutorial/Guide.h"

namespace game {
void AbstractGuideCommand::Prepare(std::string_view word, StepEnds ends, std::function<void()> start)
{
    m_word = word;
    m_start = std::move(start);
    m_ends = ends;
}

void AbstractGuideCommand::Start(GuideStep& step)
{
    m_GuideStep = step;
    if (!std::exchange(m_IsRunning, true))
        m_start();
}

void AbstractGuideCommand::Finish(bool forceClean)
{
    if (!std::exchange(m_IsRunning, false))
        return;
    OnFinish(forceClean);
    engine::InvalidateRefs(*this);
}

void AbstractGuideCommand::FinishStep()
{
    if (m_ends == StepEnds::Never) // the content check relies on the declaration
        Log::e("{0} ended a step, although it is registered with Ends::Never", m_word);
    if (m_GuideStep)
        m_GuideStep->OnCommandFinish();
}

int AbstractGuideCommand::stepID() const { return m_GuideStep ? m_GuideStep->stepID() : 0; }
} // namespace game
