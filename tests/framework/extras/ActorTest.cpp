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

class Sail : public AbstractMonoCom {
    COMPONENT(Sail, AbstractMonoCom)
};

class ActorTest : public CoreTest {
protected:
    ActorTest() { engine::Classes<Component>::Add<Crew, Sail>(); }
};
} // namespace

TEST_F(ActorTest, PartAddedBeforeAwakeIsRegisteredOnce)
{
    SceneObject& boat = SceneObject::Create("boat");
    boat.SetActive(false);
    Crew& crew = boat.Add<Crew>();
    Sail* const sail = &crew.AddMonoCom<Sail>();
    boat.SetActive(true);
    int sails = 0;
    crew.ProcessAllCom([&](ICom& part) { sails += dynamic_cast<Sail*>(&part) == sail; });
    EXPECT_EQ(sails, 1);
}

TEST_F(ActorTest, FailedOrRemovedPartDoesntAffectOthers)
{
    Crew& crew = SceneObject::Create("crew").Add<Crew>();
    EXPECT_THAT(TakeEvents(), ElementsAre("7 awake", "0 awake", "100 awake", "8 awake"));
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("8 start", "7 start", "0 start", "100 start", //
                                          "100 update", "8 update", "7 update", "0 update"));
    EXPECT_EQ(&crew.AddCom<Part<0>>(), crew.GetCom<Part<0>>().get())
        << "a second part of the same type must not be added";
    crew.GetCom<Part<100>>()->onUpdate = [](auto&) { throw std::runtime_error("seasick"); };
    crew.GetCom<Part<8>>()->onUpdate = [](auto& part) { part.actor().RemoveCom(part); };
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("100 update", "8 update", "8 destroy of crew", "7 update", "0 update"));
    EXPECT_FALSE(crew.GetCom<Part<8>>());
    EXPECT_TRUE(crew.GetCom<Part<7>>()) << "should also find a part of a derived type";
    EXPECT_FALSE(crew.GetCom<Part<7>>(AbstractActor::Kind::Exactly));
    std::string orders;
    crew.ProcessAllCom([&orders](ICom& part) { orders += std::to_string(part.comOrder()) + " "; });
    EXPECT_EQ(orders, "7 0 100 ");
    crew.Destroy();
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("7 destroy of crew", "0 destroy of crew", "100 destroy of crew"));
}

TEST_F(ActorTest, ModuleIsFoundByNameUntilRemoved)
{
    class Kitchen : public AbstractModule {};
    Crew& crew = SceneObject::Create("crew").Add<Crew>();
    EXPECT_FALSE(crew.GetModule("Kitchen"));
    Kitchen& kitchen = crew.AddCom<Kitchen>();
    EXPECT_EQ(crew.GetModule("Kitchen").get(), &kitchen);
    EXPECT_FALSE(crew.GetModule("Starter")) << "must not find a part that isn't a module";
    crew.RemoveCom(kitchen);
    EXPECT_FALSE(crew.GetModule("Kitchen"));
    auto second = std::make_unique<Kitchen>();
    const Ref<Kitchen> ready = *second;
    EXPECT_EQ(&crew.AddCom(std::move(second)), ready.get());
    crew.RemoveCom<AbstractModule>();
    EXPECT_FALSE(crew.GetCom<Kitchen>());
}
} // namespace game
