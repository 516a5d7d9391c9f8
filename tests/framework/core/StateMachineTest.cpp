#include <gmock/gmock.h>

#include "framework/core/FSMStateMachine.h"
#include "tests/framework/core/CoreTest.h"

namespace game {
using testing::ElementsAre, testing::IsEmpty;

class StateMachineTest : public CoreTest {};

TEST_F(StateMachineTest, StateMaySwitchToAnotherWhileRunning)
{
    struct Sailor : Object {
        std::unique_ptr<FSMStateMachine<Sailor>> machine;
    } sailor;
    struct Mood : FSMState<Sailor> {
        explicit Mood(std::string itsName) : name(std::move(itsName)) {}
        void Enter(Sailor&) override { Write("+" + name); }
        void Execute(Sailor& who, float) override
        {
            Write(name);
            if (name == "awake")
                who.machine->SetCurrentStateByID(2);
        }
        void Exit(Sailor&) override { Write("-" + name); }
        std::string name;
    };
    sailor.machine = std::make_unique<FSMStateMachine<Sailor>>(sailor);
    FSMStateMachine<Sailor>& machine = *sailor.machine;
    machine.stateFactory().RegisterState(1, std::make_shared<Mood>("awake"));
    machine.stateFactory().RegisterCreator(2, [] { return std::make_shared<Mood>("asleep"); });
    machine.SetGlobalState(std::make_shared<Mood>("alive"));
    machine.SetCurrentStateByID(1);
    machine.UpdateState(1);
    machine.UpdateState(1);
    EXPECT_THAT(TakeEvents(),
                ElementsAre("+alive", "+awake", "alive", "awake", "-awake", "+asleep", "alive", "asleep"));
    EXPECT_TRUE(machine.SetCurrentStateByID(2));
    EXPECT_FALSE(machine.SetCurrentStateByID(3));
    EXPECT_THAT(TakeEvents(), IsEmpty());
    machine.RevertToPreviousState();
    machine.RevertToPreviousState();
    EXPECT_THAT(TakeEvents(), ElementsAre("-asleep", "+awake", "-awake", "+asleep"));

    struct Bell : FSMState<Sailor> { // a global state that changes the current one
        void Execute(Sailor& who, float) override { who.machine->SetCurrentState(std::make_shared<Mood>("busy")); }
    };
    machine.SetGlobalState(std::make_shared<Bell>());
    TakeEvents();
    machine.UpdateState(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("-asleep", "+busy", "busy")) << "a replaced state must not run";
    EXPECT_TRUE(machine.SetGlobalStateByID(1));
    EXPECT_FALSE(machine.SetGlobalStateByID(9));
    EXPECT_THAT(TakeEvents(), ElementsAre("+awake"));
    machine.ResetStateMachine(sailor, FSMStateFactory<Sailor>());
    EXPECT_FALSE(machine.currentState() || machine.globalState() || machine.SetCurrentStateByID(1));
    EXPECT_THAT(TakeEvents(), IsEmpty());
}
} // namespace game
