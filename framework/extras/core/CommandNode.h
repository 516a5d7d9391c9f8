#pragma once
#include <functional>
#include <memory>
#include <vector>

namespace game {
// An asynchronous step: Start begins it, and it calls FinishCommand once when done. Add all steps before starting:
//     CommandSequence steps;
//     steps.Append(a).Append(b).Join(c).Append(d); // a, then b and c side by side, then d
class CommandNode {
public:
    using CommandNodeEvent = std::function<void()>;

    virtual ~CommandNode() = default;
    void SetCommandNodeEventListener(CommandNodeEvent listener) { m_OnCommandComplate = std::move(listener); }
    virtual void Start() {}
    void FinishCommand()
    {
        if (const CommandNodeEvent listener = m_OnCommandComplate)
            listener();
    }
private:
    CommandNodeEvent m_OnCommandComplate;
};

// Runs all commands at the same time, and finishes with the last of them.
class CommandGroup : public CommandNode {
public:
    void Add(std::unique_ptr<CommandNode> node) { m_GuideCommandList.push_back(std::move(node)); }
    void Start() override;
private:
    std::vector<std::unique_ptr<CommandNode>> m_GuideCommandList;
    std::size_t m_ComplateCommandCount = 0; // commands that aren't finished yet
};

class CommandSequence : public CommandNode {
public:
    CommandSequence& Append(std::unique_ptr<CommandNode> node); // after the last step
    CommandSequence& Join(std::unique_ptr<CommandNode> node);   // together with the last step
    void Start() override;
private:
    void StartNext();

    std::vector<std::unique_ptr<CommandGroup>> m_steps;
    std::size_t m_next = 0;
};
} // namespace game
