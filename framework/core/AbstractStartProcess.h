#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/Engine.h"

namespace game {
// One step of a start-up that takes several frames. It runs until one of its hooks calls SetIsFinish(true).
class ExecuteNode {
public:
    virtual ~ExecuteNode() = default;
    virtual void OnBegin() {}
    virtual void OnExecute() {} // every frame, at least once
    virtual void OnEnd() {}

    bool isFinish() const { return m_IsFinish; }
    void SetIsFinish(bool finish) { m_IsFinish = finish; }
    // Aborts the whole start-up. An exception from a hook does the same, with an empty reason.
    void Fail(std::string_view why) { m_Failure = why; }
    const std::optional<std::string>& failure() const { return m_Failure; }
    float progress() const { return m_Progress; } // of this step, from 0 to 1
    void SetProgress(float progress) { m_Progress = progress; }
    const std::string& tips() const { return m_Tips; }
    void SetTips(std::string tips) { m_Tips = std::move(tips); }
private:
    std::string m_Tips = "Default";
    float m_Progress = 0;
    bool m_IsFinish = false;
    std::optional<std::string> m_Failure;
};

// Runs its steps in order, with one OnExecute per frame. A step begins in the frame in which the previous one ended.
class ExecuteNodeContainer {
public:
    Run<float> On_ExecuteScheduleEvent;
    Run<const std::string&> On_ExecuteTipsEvent, On_ExecuteFailEvent;
    Run<> On_ExecuteContainerBeginEvent, On_ExecuteContainerEndEvent;

    void Append(std::unique_ptr<ExecuteNode> node) { m_NodeList.push_back(std::move(node)); }
    void Start();
    void Update();
    ExecuteNode* currentNode() const;
    float totalSchedule() const { return m_TotalSchedule; } // from 0 to 1
private:
    void MoveToNext();
    bool RunHook(void (ExecuteNode::*hook)()); // on the current step; false when the start-up has failed

    std::vector<std::unique_ptr<ExecuteNode>> m_NodeList;
    int m_CurrentIndex = -1;
    float m_TotalSchedule = 0;
};

// The game's start-up. After the last step it calls the finish listener and destroys itself.
class AbstractStartProcess : public Component {
    COMPONENT(AbstractStartProcess, Component)
public:
    void Append(std::unique_ptr<ExecuteNode> node);
    void SetFinishListener(Run<> listener) { m_OnProcessFinish = std::move(listener); }
    void SetFailListener(Run<const std::string&> listener) { m_OnProcessFail = std::move(listener); }
    ExecuteNodeContainer& executeContainer() { return m_ExecuteContainer; }
protected:
    virtual void InitExechuteContainer() {} // appends the steps
    void OnCreate() override { InitExechuteContainer(); }
    void OnStart() override;
    void OnFrame(float seconds) override;
private:
    void OnAllExecuteNodeEnd();
    void OnExecuteNodeFail(const std::string& why);

    ExecuteNodeContainer m_ExecuteContainer;
    Run<> m_OnProcessFinish;
    Run<const std::string&> m_OnProcessFail;
};
} // namespace game
