#include "framework/core/AbstractActor.h"

#include <gmock/gmock.h>

#include "engine/scene/Scene.h"
#include "framework/core/FSMStateMachine.h"
#include "tests/framework/core/CoreTest.h"

namespace game {
namespace {
using testing::ElementsAre, testing::IsEmpty;

template <int ORDER> class Part : public AbstractCom {
public:
    int comOrder() const override { return ORDER; }
    void OnComAwake() override { Tell("awake"); }
    void OnComStart() override { Tell("start"); }
    void OnComUpdate(float) override
    {
        Tell("update");
        if (onUpdate)
            onUpdate(*this);
    }
    void OnComDestroy() override { Tell("destroy of " + actor().object().name()); }
    std::function<void(Part&)> onUpdate;
private:
    void Tell(const std::string& what) { Write(std::to_string(ORDER) + " " + what); }
};

class Starter : public Part<7> {
public:
    void OnComAwake() override
    {
        Part<7>::OnComAwake();
        actor().AddCom<Part<8>>();
    }
};

class Crew : public AbstractActor {
    COMPONENT(Crew, AbstractActor)
protected:
    void OnActorAwake() override
    {
        AddCom<Part<100>>();
        AddCom<Part<0>>();
        AddCom<Starter>();
    }
};

class Lamp : public TMonoSingleton<Lamp> {
    COMPONENT(Lamp, Component)
public:
    void OnSingletonInit() override { Write("lamp lit by " + S().object().name()); }
protected:
    void OnCreate() override { S(); }
};

class ActorTest : public CoreTest {
protected:
    ActorTest() { engine::Classes<Component>::Add<Crew, Lamp>(); }
};
} // namespace

TEST_F(ActorTest, PartsLiveTogetherAndOneMayFailOrLeave)
{
    Crew& crew = SceneObject::Create("crew").Add<Crew>();
    EXPECT_THAT(Diary(), ElementsAre("7 awake", "0 awake", "100 awake", "8 awake"));
    RunFrames(1);
    EXPECT_THAT(Diary(), ElementsAre("8 start", "7 start", "0 start", "100 start", //
                                     "100 update", "8 update", "7 update", "0 update"));
    EXPECT_EQ(&crew.AddCom<Part<0>>(), crew.GetCom<Part<0>>().get()) << "a second one is refused";
    crew.GetCom<Part<100>>()->onUpdate = [](auto&) { throw std::runtime_error("seasick"); };
    crew.GetCom<Part<8>>()->onUpdate = [](auto& part) { part.actor().RemoveCom(part); };
    RunFrames(1);
    EXPECT_THAT(Diary(), ElementsAre("100 update", "8 update", "8 destroy of crew", "7 update", "0 update"));
    EXPECT_FALSE(crew.GetCom<Part<8>>());
    EXPECT_TRUE(crew.GetCom<Part<7>>()) << "a derived one will do";
    EXPECT_FALSE(crew.GetCom<Part<7>>(AbstractActor::Kind::Exactly));
    std::string orders;
    crew.ProcessAllCom([&orders](ICom& part) { orders += std::to_string(part.comOrder()) + " "; });
    EXPECT_EQ(orders, "7 0 100 ");
    crew.Destroy();
    RunFrames(1);
    EXPECT_THAT(Diary(), ElementsAre("7 destroy of crew", "0 destroy of crew", "100 destroy of crew"));
}

TEST_F(ActorTest, AModuleIsFoundByNameForAsLongAsItServes)
{
    class Kitchen : public AbstractModule {};
    Crew& crew = SceneObject::Create("crew").Add<Crew>();
    EXPECT_FALSE(crew.GetModule("Kitchen"));
    Kitchen& kitchen = crew.AddCom<Kitchen>();
    EXPECT_EQ(crew.GetModule("Kitchen").get(), &kitchen);
    EXPECT_FALSE(crew.GetModule("Starter")) << "a part, but no module";
    crew.RemoveCom(kitchen);
    EXPECT_FALSE(crew.GetModule("Kitchen"));
    auto second = std::make_unique<Kitchen>();
    const Ref<Kitchen> ready = *second;
    EXPECT_EQ(&crew.AddCom(std::move(second)), ready.get());
    crew.RemoveCom<AbstractModule>();
    EXPECT_FALSE(crew.GetCom<Kitchen>());
}

TEST_F(ActorTest, AComponentSingletonIsAdoptedOrMadeButNeverTwice)
{
    const Ref<Lamp> made = Lamp::S();
    EXPECT_THAT(Diary(), ElementsAre("lamp lit by Singleton of Lamp"));
    made->object().Destroy();
    RunFrames(1);
    EXPECT_FALSE(Lamp::isThere());
    SceneObject::Create("harbour").Add<Lamp>();
    EXPECT_EQ(Lamp::S().object().name(), "harbour");
    EXPECT_THAT(Diary(), ElementsAre("lamp lit by harbour"));
}

TEST_F(ActorTest, AStateMayHandOverToTheNextWhileItRuns)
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
    EXPECT_THAT(Diary(), ElementsAre("+alive", "+awake", "alive", "awake", "-awake", "+asleep", "alive", "asleep"));
    EXPECT_TRUE(machine.SetCurrentStateByID(2));
    EXPECT_FALSE(machine.SetCurrentStateByID(3));
    EXPECT_THAT(Diary(), IsEmpty());
    machine.RevertToPreviousState();
    machine.RevertToPreviousState();
    EXPECT_THAT(Diary(), ElementsAre("-asleep", "+awake", "-awake", "+asleep"));

    struct Bell : FSMState<Sailor> { // rings for everybody, and wakes him
        void Execute(Sailor& who, float) override { who.machine->SetCurrentState(std::make_shared<Mood>("busy")); }
    };
    machine.SetGlobalState(std::make_shared<Bell>());
    Diary();
    machine.UpdateState(1);
    EXPECT_THAT(Diary(), ElementsAre("-asleep", "+busy", "busy")) << "who has gone doesn't run";
    EXPECT_TRUE(machine.SetGlobalStateByID(1));
    EXPECT_FALSE(machine.SetGlobalStateByID(9));
    EXPECT_THAT(Diary(), ElementsAre("+awake"));
    machine.ResetStateMachine(sailor, FSMStateFactory<Sailor>());
    EXPECT_FALSE(machine.currentState() || machine.globalState() || machine.SetCurrentStateByID(1));
    EXPECT_THAT(Diary(), IsEmpty());
}

} // namespace game
