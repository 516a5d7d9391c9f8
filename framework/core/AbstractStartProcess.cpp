/*
 * Runs start-up steps one after another over several frames. The process passes each frame to its
 * container, which executes the current step and moves on once that is finished. The position is
 * kept in m_CurrentIndex: -1 before the start, and the number of steps after the end or a failure.
 */
#include "framework/core/AbstractStartProcess.h"

#include "framework/core/Log.h"

namespace game {
ExecuteNode* ExecuteNodeContainer::currentNode() const
{
    const bool isRunning = m_CurrentIndex >= 0 && m_CurrentIndex < int(m_NodeList.size());
    return isRunning ? m_NodeList[std::size_t(m_CurrentIndex)].get() : nullptr;
}

void ExecuteNodeContainer::Start()
{
    m_CurrentIndex = -1;
    if (!m_NodeList.empty())
        MoveToNext();
}

// Needs a current step. All hooks run through here, so exceptions and calls of Fail end the
// start-up in the same way.
bool ExecuteNodeContainer::RunHook(void (ExecuteNode::*hook)())
{
    ExecuteNode& node = *currentNode();
    // A reason that the hook gave before it threw is kept.
    if (!Guard("a start-up step", [&] { (node.*hook)(); }) && !node.failure())
        node.Fail("");
    if (!node.failure())
        return true;
    // Moves past the last step before the event is sent, so that later updates find no step and do
    // nothing.
    m_CurrentIndex = int(m_NodeList.size());
    On_ExecuteFailEvent(*node.failure());
    return false;
}

void ExecuteNodeContainer::MoveToNext()
{
    if (currentNode() && !RunHook(&ExecuteNode::OnEnd))
        return;
    ++m_CurrentIndex;
    ExecuteNode* const node = currentNode();
    if (!node) {
        m_TotalSchedule = 1;
        return On_ExecuteContainerEndEvent();
    }
    if (!RunHook(&ExecuteNode::OnBegin))
        return;
    if (m_CurrentIndex == 0)
        On_ExecuteContainerBeginEvent();
    On_ExecuteTipsEvent(node->tips());
}

void ExecuteNodeContainer::Update()
{
    ExecuteNode* const node = currentNode();
    if (!node)
        return;
    if (!RunHook(&ExecuteNode::OnExecute))
        return;
    // With the second of four steps half done, this is (0.5 + 1) / 4 = 0.375.
    m_TotalSchedule = (node->progress() + float(m_CurrentIndex)) / float(m_NodeList.size());
    On_ExecuteScheduleEvent(m_TotalSchedule);
    if (node->isFinish())
        MoveToNext();
}

void AbstractStartProcess::Append(std::unique_ptr<ExecuteNode> node)
{
    if (node)
        m_ExecuteContainer.Append(std::move(node));
}

void AbstractStartProcess::OnStart()
{
    // Both must be set before Start, which already runs the first step's OnBegin and may fail
    // there.
    m_ExecuteContainer.On_ExecuteContainerEndEvent = {this, &AbstractStartProcess::OnAllExecuteNodeEnd};
    m_ExecuteContainer.On_ExecuteFailEvent = {this, &AbstractStartProcess::OnExecuteNodeFail};
    m_ExecuteContainer.Start();
}

void AbstractStartProcess::OnFrame(float) { m_ExecuteContainer.Update(); }

void AbstractStartProcess::OnExecuteNodeFail(const std::string& why) { m_OnProcessFail(why); }

void AbstractStartProcess::OnAllExecuteNodeEnd()
{
    Log::i("#BaseStartProcess: OnAllExecuteNodeEnd");
    m_OnProcessFinish();
    Destroy();
}
} // namespace game
