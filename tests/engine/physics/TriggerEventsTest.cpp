#include "PhysicsTestWorld.h"

namespace engine {
namespace {
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// A trigger zone at the origin and a hero 5 m away. Each step of a test case is an action, the number of physics steps
// after it, and the events that the zone receives.
class TriggerEventsTest : public PhysicsTest {
protected:
    SceneObject& zone = MakeZone("zone");
    Body& hero = MakePerson("hero", {5, 0, 0});

    struct Action {
        std::function<void()> act;
        int steps = 1;
        std::string events;
    };

    void Play(const std::string& name, const std::vector<Action>& actions)
    {
        SCOPED_TRACE(name);
        zone.SetActive(true);
        zone.SetPosition(Vec3(0));
        zone.SetLocalScale(1);
        hero.object().SetPosition({5, 0, 0});
        RunSteps(2);
        TriggerRecorder::Take();
        for (std::size_t i = 0; i < actions.size(); ++i) {
            actions[i].act();
            RunSteps(actions[i].steps);
            std::string events;
            for (const std::string& event : TriggerRecorder::Take())
                if (event.starts_with("zone"))
                    events += event[5];
            EXPECT_EQ(events, actions[i].events) << "action " << i;
        }
    }
    std::function<void()> Put(SceneObject& object, Vec3 at)
    {
        return [&object, at] { object.SetPosition(at); };
    }
};

const auto NOTHING = [] {};
} // namespace

TEST_F(TriggerEventsTest, ZoneReportsEnterStayAndExit)
{
    SceneObject& body = hero.object();
    const auto blink = [this] {
        zone.SetActive(false);
        zone.SetActive(true);
    };
    const auto switchCollider = [this](bool on) { return [this, on] { zone.Find<Collider>()->SetEnabled(on); }; };
    const auto scale = [this](float to) { return [this, to] { zone.SetLocalScale(to); }; };
    const auto show = [this](bool on) { return [this, on] { zone.SetActive(on); }; };

    Play("walks in, stands, leaves",
         {{Put(body, {0, 0, 0}), 1, ">"}, {NOTHING, 3, "==="}, {Put(body, {5, 0, 0}), 2, "<"}});
    Play("the zone moves to a resting body", {{Put(zone, {5, 0, 0}), 2, ">="}, {Put(zone, {0, 0, 0}), 2, "<"}});
    Play("appears below a standing body", {{show(false), 1, ""}, {Put(body, {0, 0, 0}), 3, ""}, {show(true), 2, ">="}});
    Play("hidden and shown between two steps", {{Put(body, {0, 0, 0}), 2, ">="}, {blink, 2, ">="}});
    Play("is hidden below a standing body", {{Put(body, {0, 0, 0}), 1, ">"}, {show(false), 2, ""}});
    Play("its collider is switched",
         {{Put(body, {0, 0, 0}), 1, ">"}, {switchCollider(false), 2, ""}, {switchCollider(true), 1, ">"}});
    Play("shrinks to nothing and grows", {{Put(body, {0, 0, 0}), 1, ">"}, {scale(0), 2, "<"}, {scale(1.3f), 2, ">="}});
    Play("grows until it reaches the body", {{scale(4), 1, ""}, {scale(5), 1, ">"}, {scale(4), 1, "<"}});
}

TEST_F(TriggerEventsTest, BothSidesAreNotified)
{
    hero.object().SetPosition({0, 0, 0});
    RunSteps(1);
    EXPECT_THAT(TriggerRecorder::Take(), UnorderedElementsAre("zone > hero", "hero > zone"));
    zone.SetActive(false);
    RunSteps(1);
    EXPECT_THAT(TriggerRecorder::Take(), ElementsAre("hero < zone"));
    zone.SetActive(true);
    RunSteps(1);
    TriggerRecorder::Take();
    zone.Destroy();
    RunSteps(3);
    EXPECT_THAT(TriggerRecorder::Take(), ElementsAre("hero < zone"));
}

TEST_F(TriggerEventsTest, ObjectDestroyedInCallbackGetsNoMoreEvents)
{
    MakeZone("other");
    zone.Find<TriggerRecorder>()->onEvent = [this](Collider&, char) { zone.Destroy(); };
    hero.object().SetPosition({0, 0, 0});
    RunSteps(1);
    EXPECT_THAT(TriggerRecorder::Take(), UnorderedElementsAre("zone > hero", "other > hero", "hero > other"));
    RunSteps(1);
    EXPECT_THAT(TriggerRecorder::Take(), UnorderedElementsAre("other = hero", "hero = other"));

    hero.object().Find<TriggerRecorder>()->onEvent = [this](Collider&, char) { hero.object().Destroy(); };
    RunSteps(2);
    EXPECT_THAT(TriggerRecorder::Take(), ElementsAre("hero = other", "other < hero"));
}

TEST_F(TriggerEventsTest, TriggersNotifyEachOtherIfOneHasBody)
{
    MakeZone("still", {1, 0, 0});
    RunSteps(2);
    EXPECT_THAT(TriggerRecorder::Take(), IsEmpty()) << "zones without a body must not notify each other";
    SceneObject& reach = MakeZone("reach");
    reach.SetParent(hero.object(), Keep::Local);
    RunSteps(1);
    EXPECT_THAT(TriggerRecorder::Take(), IsEmpty()) << "colliders of the same body must not notify each other";
    hero.object().SetPosition({-1.5f, 0, 0});
    RunSteps(1);
    EXPECT_THAT(TriggerRecorder::Take(), UnorderedElementsAre("zone > reach", "reach > zone"));
    reach.SetParent(nullptr);
    RunSteps(1);
    EXPECT_THAT(TriggerRecorder::Take(),
                UnorderedElementsAre("zone < reach", "reach < zone", "hero > reach", "reach > hero"))
        << "a detached zone no longer belongs to the body";
}

TEST_F(TriggerEventsTest, LayersWithoutCollisionGetNoEvents)
{
    zone.SetLayer("Zones");
    hero.object().SetLayer("Other");
    SetCollision("Other", "Zones", false);
    hero.object().SetPosition({0, 0, 0});
    RunSteps(2);
    EXPECT_THAT(TriggerRecorder::Take(), IsEmpty());
    SetCollision("Zones", "Other", true);
    RunSteps(1);
    EXPECT_EQ(TriggerRecorder::Take().size(), 2u);
    hero.object().SetLayer("Default");
    RunSteps(1);
    EXPECT_THAT(TriggerRecorder::Take(), UnorderedElementsAre("zone = hero", "hero = zone"));
}

// The exact shapes decide, not their bounding boxes.
TEST_F(TriggerEventsTest, ShapesTouchExactly)
{
    struct Case {
        std::string name;
        std::function<void(SceneObject&)> shape;
        Vec3 at;
        Vec3 turn;
        bool isTouching;
    };
    const auto box = [](SceneObject& object) { object.Add<BoxCollider>().SetSize(Vec3(2)); };
    const auto ball = [](SceneObject& object) { object.Add<SphereCollider>().SetRadius(1); };
    const auto capsule = [](SceneObject& object) { object.Add<CapsuleCollider>().SetSize(1, 4); };
    const auto pyramid = [](SceneObject& object) {
        object.Add<ConvexCollider>().SetPoints({{-1, -1, -1}, {1, -1, -1}, {1, -1, 1}, {-1, -1, 1}, {0, 1, 0}});
    };
    const auto roof = [](SceneObject& object) {
        object.Add<MeshCollider>().SetMesh({{-1, 0, -1}, {1, 0, -1}, {0, 0, 1}}, {0, 1, 2});
    };
    const Case cases[] = {
        {"boxes side by side", box, {1.99f, 0, 0}, {}, true},
        {"boxes apart", box, {2.01f, 0, 0}, {}, false},
        {"a turned box reaches further", box, {2.35f, 0, 0}, {0, 45, 0}, true},
        {"a ball", ball, {1.99f, 0, 0}, {}, true},
        {"a ball at the corner", ball, {1.8f, 1.8f, 0}, {}, false},
        {"an upright capsule", capsule, {0, 2.99f, 0}, {}, true},
        {"a lying capsule", capsule, {0, 2.01f, 0}, {90, 0, 0}, false},
        {"beside a pyramid's tip", pyramid, {1.5f, -1.5f, 0}, {}, false},
        {"at a pyramid's foot", pyramid, {1.5f, 1.5f, 0}, {}, true},
        {"a mesh", roof, {0, 0.99f, 0}, {}, true},
        {"above a mesh", roof, {0, 1.01f, 0}, {}, false},
    };
    for (const Case& each : cases) {
        SceneObject& object = SceneObject::Create("object");
        object.SetPosition(each.at);
        object.SetAngles(each.turn);
        object.Add<Body>();
        each.shape(object);
        TriggerRecorder::Take();
        RunSteps(1);
        EXPECT_EQ(TriggerRecorder::Take().size(), each.isTouching ? 1u : 0u) << each.name;
        object.Destroy();
        RunSteps(1);
    }
}

TEST_F(TriggerEventsTest, RaysHitNearestColliderOnTheirLayers)
{
    MakeGround().SetLayer("Ground");
    zone.SetLayer("Soil");
    const std::vector<std::string> both{"Ground", "Soil"};
    const auto hit = CastRay({0, 5, 0}, {0, -2, 0}, 10, both);
    ASSERT_TRUE(hit);
    EXPECT_EQ(&hit->collider->object(), &zone);
    EXPECT_NEAR(hit->distance, 4, 1e-3);
    EXPECT_NEAR(hit->point.y, 1, 1e-3);
    EXPECT_NEAR(CastRay({0, 5, 0}, {0, -1, 0}, 10, both, Triggers::Ignore)->distance, 5, 1e-3);
    EXPECT_NEAR(CastRay({0, 0.5f, 0}, {0, -1, 0}, 10, both)->distance, 0.5f, 1e-3)
        << "a ray must ignore a zone that it starts in";
    EXPECT_FALSE(CastRay({0, 5, 0}, {0, -1, 0}, 3, both));
    EXPECT_FALSE(CastRay({0, 5, 0}, {0, -1, 0}, 10, std::vector<std::string>{"Building"}));
    zone.SetPosition({9, 0, 0});
    EXPECT_NEAR(CastRay({9, 5, 0}, {0, -1, 0}, 10, both)->distance, 4, 1e-3)
        << "a zone that was just moved should be hit at its new place";
}
} // namespace engine
