#include <gmock/gmock.h>

#include "framework/core/FSMStateMachine.h"
#include "tests/framework/core/CoreTest.h"

namespace game {
namespace {
using testing::ElementsAre, testing::IsEmpty;

struct Entity : Object {
    FSMStateMachine<Entity> machine{*this};
};

// Records its hooks under its name.
class NamedState : public FSMState<Entity> {
public:
    explicit NamedState(std::string name) : m_name(std::move(name)) {}
    void Enter(Entity&) override { Write("enter " + m_name); }
    void Execute(Entity&, float) override { Write("run " + m_name); }
    void Exit(Entity&) override { Write("exit " + m_name); }
private:
    std::string m_name;
};

// Changes the current state whenever it runs.
class SwitchingState : public NamedState {
public:
    SwitchingState(std::string name, int next) : NamedState(std::move(name)), m_next(next) {}
    void Execute(Entity& entity, float seconds) override
    {
        NamedState::Execute(entity, seconds);
        entity.machine.SetCurrentStateByID(m_next);
    }
private:
    int m_next;
};

class StateMachineTest : public CoreTest {
protected:
    StateMachineTest()
    {
        machine.stateFactory().RegisterState(1, std::make_shared<SwitchingState>("first", 2));
        machine.stateFactory().RegisterCreator(2, [] { return std::make_shared<NamedState>("second"); });
    }

    Entity entity;
    FSMStateMachine<Entity>& machine = entity.machine;
};
} // namespace

TEST_F(StateMachineTest, StateMaySwitchToAnotherWhileRunning)
{
    machine.SetGlobalState(std::make_shared<NamedState>("global"));
    machine.SetCurrentStateByID(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("enter global", "enter first"));
    machine.UpdateState(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("run global", "run first", "exit first", "enter second"));
    machine.UpdateState(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("run global", "run second"));
    EXPECT_TRUE(machine.SetCurrentStateByID(2));
    EXPECT_FALSE(machine.SetCurrentStateByID(9));
    EXPECT_THAT(TakeEvents(), IsEmpty());
    machine.RevertToPreviousState();
    machine.RevertToPreviousState();
    EXPECT_THAT(TakeEvents(), ElementsAre("exit second", "enter first", "exit first", "enter second"));
}

TEST_F(StateMachineTest, GlobalStateMayReplaceTheCurrentOne)
{
    machine.stateFactory().RegisterState(3, std::make_shared<NamedState>("third"));
    machine.SetCurrentStateByID(2);
    machine.SetGlobalState(std::make_shared<SwitchingState>("global", 3));
    TakeEvents();
    machine.UpdateState(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("run global", "exit second", "enter third", "run third"))
        << "a replaced state must not run";
    EXPECT_TRUE(machine.SetGlobalStateByID(1));
    EXPECT_FALSE(machine.SetGlobalStateByID(9));
    EXPECT_THAT(TakeEvents(), ElementsAre("exit global", "enter first"));
    machine.ResetStateMachine(entity, FSMStateFactory<Entity>());
    EXPECT_FALSE(machine.currentState() || machine.globalState() || machine.SetCurrentStateByID(1));
    EXPECT_THAT(TakeEvents(), IsEmpty());
}
} // namespace game
