#include "framework/extras/core/AbstractActor.h"

#include <gmock/gmock.h>

#include "tests/framework/core/CoreTest.h"

namespace game {
namespace {
using testing::ElementsAre;

template <int ORDER> class Part : public AbstractCom {
public:
    int comOrder() const override { return ORDER; }
    void OnComAwake() override { Record("awake"); }
    void OnComStart() override { Record("start"); }
    void OnComUpdate(float) override
    {
        Record("update");
        if (onUpdate)
            onUpdate(*this);
    }
    void OnComDestroy() override { Record("destroy of " + actor().object().name()); }
    std::function<void(Part&)> onUpdate;
private:
    void Record(const std::string& what) { Write(std::to_string(ORDER) + " " + what); }
};

class AddingPart : public Part<7> {
public:
    void OnComAwake() override
    {
        Part<7>::OnComAwake();
        actor().AddCom<Part<8>>();
    }
};

class TestActor : public AbstractActor {
    COMPONENT(TestActor, AbstractActor)
protected:
    void OnActorAwake() override
    {
        AddCom<Part<100>>();
        AddCom<Part<0>>();
        AddCom<AddingPart>();
    }
};

class TestComponent : public AbstractMonoCom {
    COMPONENT(TestComponent, AbstractMonoCom)
};

class ActorTest : public CoreTest {
protected:
    ActorTest() { engine::Classes<Component>::Add<TestActor, TestComponent>(); }
};
} // namespace

TEST_F(ActorTest, PartAddedBeforeAwakeIsRegisteredOnce)
{
    SceneObject& object = SceneObject::Create("object");
    object.SetActive(false);
    TestActor& actor = object.Add<TestActor>();
    TestComponent* const component = &actor.AddMonoCom<TestComponent>();
    object.SetActive(true);
    int count = 0;
    actor.ProcessAllCom([&](ICom& part) { count += dynamic_cast<TestComponent*>(&part) == component; });
    EXPECT_EQ(count, 1);
}

TEST_F(ActorTest, FailedOrRemovedPartDoesntAffectOthers)
{
    TestActor& actor = SceneObject::Create("actor").Add<TestActor>();
    EXPECT_THAT(TakeEvents(), ElementsAre("7 awake", "0 awake", "100 awake", "8 awake"));
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("8 start", "7 start", "0 start", "100 start", //
                                          "100 update", "8 update", "7 update", "0 update"));
    EXPECT_EQ(&actor.AddCom<Part<0>>(), actor.GetCom<Part<0>>().get())
        << "a second part of the same type must not be added";
    actor.GetCom<Part<100>>()->onUpdate = [](auto&) { throw std::runtime_error("a fault"); };
    actor.GetCom<Part<8>>()->onUpdate = [](auto& part) { part.actor().RemoveCom(part); };
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("100 update", "8 update", "8 destroy of actor", "7 update", "0 update"));
    EXPECT_FALSE(actor.GetCom<Part<8>>());
    EXPECT_TRUE(actor.GetCom<Part<7>>()) << "should also find a part of a derived type";
    EXPECT_FALSE(actor.GetCom<Part<7>>(AbstractActor::Kind::Exactly));
    std::string orders;
    actor.ProcessAllCom([&orders](ICom& part) { orders += std::to_string(part.comOrder()) + " "; });
    EXPECT_EQ(orders, "7 0 100 ");
    actor.Destroy();
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("7 destroy of actor", "0 destroy of actor", "100 destroy of actor"));
}

TEST_F(ActorTest, ModuleIsFoundByNameUntilRemoved)
{
    class TestModule : public AbstractModule {};
    TestActor& actor = SceneObject::Create("actor").Add<TestActor>();
    EXPECT_FALSE(actor.GetModule("TestModule"));
    TestModule& module = actor.AddCom<TestModule>();
    EXPECT_EQ(actor.GetModule("TestModule").get(), &module);
    EXPECT_FALSE(actor.GetModule("AddingPart")) << "must not find a part that isn't a module";
    actor.RemoveCom(module);
    EXPECT_FALSE(actor.GetModule("TestModule"));
    auto second = std::make_unique<TestModule>();
    const Ref<TestModule> added = *second;
    EXPECT_EQ(&actor.AddCom(std::move(second)), added.get());
    actor.RemoveCom<AbstractModule>();
    EXPECT_FALSE(actor.GetCom<TestModule>());
}
} // namespace game
