#include "framework/extras/core/CommandNode.h"

namespace game {
void CommandGroup::Start()
{
    m_ComplateCommandCount = m_GuideCommandList.size();
    if (m_GuideCommandList.empty())
        return FinishCommand();
    for (const auto& node : m_GuideCommandList) {
        node->SetCommandNodeEventListener([this] {
            if (--m_ComplateCommandCount == 0)
                FinishCommand();
        });
        node->Start();
    }
}

CommandSequence& CommandSequence::Append(std::unique_ptr<CommandNode> node)
{
    m_steps.push_back(std::make_unique<CommandGroup>());
    return Join(std::move(node));
}

CommandSequence& CommandSequence::Join(std::unique_ptr<CommandNode> node)
{
    if (m_steps.empty())
        return Append(std::move(node));
    m_steps.back()->Add(std::move(node));
    return *this;
}

void CommandSequence::Start()
{
    m_next = 0;
    StartNext();
}

void CommandSequence::StartNext()
{
    if (m_next == m_steps.size())
        return FinishCommand();
    CommandGroup& step = *m_steps[m_next++];
    step.SetCommandNodeEventListener([this] { StartNext(); });
    step.Start();
}
} // namespace game
