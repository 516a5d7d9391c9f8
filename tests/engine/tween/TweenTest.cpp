#include "engine/tween/Tween.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Spawn.h"

namespace engine {
namespace {
using testing::ElementsAre;
using testing::IsEmpty;

class TweenAwaiter : public Component {
    COMPONENT(TweenAwaiter, Component)
public:
    Routine Wait(Tween tween)
    {
        co_await tween;
        isDone = true;
    }
    bool isDone = false;
};

// Frames take a tenth of a second, so five of them are half a second.
class TweenTest : public testing::Test {
protected:
    TweenTest()
    {
        Classes<Component>::Add<TweenAwaiter>();
        StartTween();
        Clock::Restart(DateTime::Of(2026, 1, 1));
        ClearTweens();
        Frame::SetStepped(true);
        box = SceneObject::Create("box");
        Run(0.1f);
    }
    ~TweenTest() override
    {
        ClearTweens();
        ClearSpawnPools();
        Scene::Clear();
        Frame::Reset();
    }

    static void Run(float seconds)
    {
        for (int i = 0; i < int(std::lround(seconds * 10)); ++i)
            Frame::Run(100'000);
    }
    Callback<> Record(std::string what)
    {
        return {box.get(), [this, what = std::move(what)] { recorded.push_back(what); }};
    }
    float x() const { return box->localPosition().x; }

    Ref<SceneObject> box;
    std::vector<std::string> recorded;
};

TEST_F(TweenTest, MoveStartsAfterItsDelayAndEndsExactly)
{
    MoveLocalTo(box, {8, 0, 0}, 0.4f).After(0.2f).Then(Record("there"));
    Run(0.1f);
    box->SetLocalPosition({4, 0, 0});
    Run(0.1f);
    EXPECT_FLOAT_EQ(x(), 4);
    Run(0.2f);
    EXPECT_FLOAT_EQ(x(), 6);
    EXPECT_THAT(recorded, IsEmpty());
    Run(0.2f);
    EXPECT_EQ(x(), 8);
    EXPECT_THAT(recorded, ElementsAre("there"));
}

TEST_F(TweenTest, EveryKindEndsExactlyAtItsTarget)
{
    const Ref<SceneObject> parent = SceneObject::Create("parent");
    parent->SetLocalPosition({5, 0, 0});
    box->SetParent(parent);
    const struct {
        std::string name;
        std::function<Tween()> start;
        Vec3 place{0}, degrees{0}, scale{1};
        bool isInWorld = false;
        // clang-format off
    } cases[]{
        {"move", [&] { return MoveTo(box, {1, 2, 3}, 0.3f); }, {1, 2, 3}, {}, Vec3(1), true},
        {"along one axis", [&] { return MoveLocalTo(box, Axis::Y, 7, 0.3f); }, {0, 7, 0}},
        {"jump", [&] { return JumpTo(box, {1, 2, 3}, 9, 0.3f, 2); }, {1, 2, 3}, {}, Vec3(1), true},
        {"local jump", [&] { return JumpLocalTo(box, {1, 2, 3}, 9, 0.3f); }, {1, 2, 3}},
        {"path", [&] { return FollowPath(box, {{1, 0, 0}, {3, 0, 3}, {1, 2, 3}}, 0.3f); }, {1, 2, 3}, {}, {1, 1, 1}, true},
        {"short turn", [&] { return RotateTo(box, {0, 350, 0}, 0.3f); }, {}, {0, 350, 0}},
        {"further turn", [&] { return RotateBy(box, {0, 0, 450}, 0.3f); }, {}, {0, 0, 90}},
        {"scale", [&] { return ScaleTo(box, {1, 2, 3}, 0.3f).With(Ease::OutElastic); }, {}, {}, {1, 2, 3}},
        {"punch", [&] { return PunchScale(box, Vec3(0.3f), 0.3f); }},
        {"shaken scale", [&] { return ShakeScale(box, {.seconds = 0.3f}); }},
        {"shaken angles", [&] { return ShakeAngles(box, {.seconds = 0.3f, .strength = Vec3(30)}); }},
        {"shaken place", [&] { return ShakePosition(box, {.seconds = 0.3f}); }},
        {"there and back", [&] { return ScaleTo(box, 5, 0.15f).Repeat(2, Loop::BackAndForth); }},
    };
    // clang-format on
    for (const auto& [name, start, place, degrees, scale, isInWorld] : cases) {
        SCOPED_TRACE(name);
        box->SetLocalPosition(Vec3(0));
        box->SetLocalAngles(Vec3(0));
        box->SetLocalScale(1);
        const Tween tween = start();
        Run(0.2f);
        EXPECT_TRUE(tween);
        Run(0.1f);
        EXPECT_FALSE(tween);
        EXPECT_LT(glm::distance(isInWorld ? box->position() : box->localPosition(), place), 1e-5f);
        EXPECT_GT(std::abs(glm::dot(box->localRotation(), Euler(degrees))), 0.99999f);
        EXPECT_EQ(box->localScale(), scale);
    }
}

TEST(Ease, OvershootFollowsItsStrengthAndEndsExactly)
{
    const auto highest = [](Ease ease, Overshoot overshoot) {
        float most = 0;
        for (int i = 1; i < 1000; ++i)
            most = std::max(most, Eased(ease, float(i) / 1000, overshoot));
        EXPECT_NEAR(Eased(ease, 1e-4f, overshoot), 0, 0.01f);
        EXPECT_NEAR(Eased(ease, 0.9999f, overshoot), 1, 0.01f);
        return most;
    };
    EXPECT_NEAR(highest(Ease::OutBack, {}), 1.1f, 0.01f);
    EXPECT_GT(highest(Ease::OutBack, {.strength = 4}), 1.3f);
    EXPECT_GT(highest(Ease::OutElastic, {.strength = 2}), highest(Ease::OutElastic, {.strength = 0.1f}) + 0.5f);
}

TEST_F(TweenTest, PathsAndJumpsKeepTheirShape)
{
    JumpTo(box, {4, 0, 0}, 2, 0.8f, 2);
    Run(0.2f);
    EXPECT_LT(glm::distance(box->position(), Vec3(1, 2, 0)), 1e-5f); // the top of the first hop
    Run(0.2f);
    EXPECT_LT(glm::distance(box->position(), Vec3(2, 0, 0)), 1e-5f);
    Run(0.4f);

    FollowLine(box, {{4, 0, 1}, {7, 0, 1}}, 0.4f, true);
    Run(0.2f);
    EXPECT_LT(glm::distance(box->position(), Vec3(5, 0, 1)), 1e-5f); // constant speed on both segments
    EXPECT_NEAR(box->angles().y, 90, 0.01f);
}

TEST_F(TweenTest, ClocksAreIndependent)
{
    MoveLocalTo(box, Axis::X, 1, 0.5f);
    MoveLocalTo(box, Axis::Y, 1, 0.5f).Unscaled();
    MoveLocalTo(box, Axis::Z, 1, 0.5f).InPhysicsSteps();
    Clock::SetTimeScale(0);
    Run(0.6f);
    EXPECT_EQ(box->localPosition(), Vec3(0, 1, 0));
    Clock::SetTimeScale(2);
    Run(0.1f);
    EXPECT_LT(glm::distance(box->localPosition(), Vec3(0.4f, 1, 0.4f)), 1e-5f);
    Clock::SetTimeScale(1);
    Run(0.3f);
    EXPECT_EQ(box->localPosition(), Vec3(1, 1, 1));
}

TEST_F(TweenTest, LaterTweenWinsAndEarlierOneKeepsRunning)
{
    MoveLocalTo(box, {10, 0, 0}, 0.5f).Then(Record("old"));
    MoveLocalTo(box, Axis::Z, 3, 0.5f); // takes over the z axis from the first tween
    Run(0.2f);
    MoveLocalTo(box, {-1, 0, 0}, 0.1f).Then(Record("new"));
    Run(0.2f);
    EXPECT_EQ(x(), -1);
    Run(0.3f);
    EXPECT_EQ(x(), -1);
    EXPECT_THAT(recorded, ElementsAre("new", "old"));
}

TEST_F(TweenTest, PunchIsAddedToRunningScale)
{
    ScaleTo(box, 3, 0.5f);
    Run(0.2f);
    PunchScale(box, Vec3(1), 0.2f);
    Run(0.1f);
    ShakeScale(box, {.seconds = 0.2f}); // replaces the punch
    Run(0.4f);
    EXPECT_EQ(box->localScale(), Vec3(3));
}

TEST_F(TweenTest, KilledTweenStopsAndFinishedOneJumpsToItsEnd)
{
    MoveLocalTo(box, {1, 0, 0}, 1).Then(Record("killed"));
    Run(0.5f);
    KillTweens(box);
    Run(1);
    EXPECT_FLOAT_EQ(x(), 0.5f);

    MoveLocalTo(box, {1, 0, 0}, 1)
        .After(5)
        .Then({box.get(), [this] {
                   recorded.push_back("finished");
                   MoveLocalTo(box, {2, 0, 0}, 0.1f).Then(Record("next")); // isn't finished along with the others
               }});
    ScaleTo(box, 2, 0.1f).Repeat(-1).Then(Record("never"));
    FinishTweens(box);
    EXPECT_EQ(x(), 1);
    EXPECT_THAT(recorded, ElementsAre("finished"));
    Run(0.2f);
    EXPECT_EQ(x(), 2);
    EXPECT_THAT(recorded, ElementsAre("finished", "next"));
}

TEST_F(TweenTest, DestroyedTargetEndsItsTweensSilently)
{
    SceneObject& other = SceneObject::Create("other");
    const Tween move = MoveTo(other, {1, 0, 0}, 0.2f).Then(Record("moved"));
    Delay(other, 0.2f, Record("waited"));
    Animate(other, 0, 1, 0.2f, [](float) {}).Then(Callback<>::Always([this] { recorded.push_back("always"); }));
    TweenAwaiter& waiter = box->Add<TweenAwaiter>();
    waiter.Wait(move);
    Run(0.1f);
    other.Destroy();
    Run(0.5f);
    EXPECT_THAT(recorded, IsEmpty());
    EXPECT_TRUE(waiter.isDone); // a wait always ends

    MoveTo(nullptr, {1, 0, 0}, 0.2f).Then(Record("nobody moved"));
    Run(0.3f);
    EXPECT_THAT(recorded, ElementsAre("nobody moved"));
}

TEST_F(TweenTest, PooledTargetLosesItsOldTweens)
{
    const auto original = Asset<Template>::Own("coin", ReadTemplate(R"({"name": "coin", "scale": 2})", "coin"));
    const Ref<SceneObject> coin = Spawn(original).Release();
    JumpTo(coin, {1, 0, 0}, 1, 0.2f).Then(Record("landed")).ThenDespawn();
    ScaleTo(coin, 0, 5).Then(Record("shrunk"));
    Run(0.3f);
    EXPECT_FALSE(coin);
    EXPECT_THAT(recorded, ElementsAre("landed"));
    const Spawned again = Spawn(original);
    Run(6);
    EXPECT_EQ(again->localScale(), Vec3(2));
    EXPECT_THAT(recorded, ElementsAre("landed"));
}

TEST_F(TweenTest, SequencePlaysItsPartsInOrderAndRepeats)
{
    Sequence({MoveLocalTo(box, Axis::X, 1, 0.1f).Then(Record("right")), Delay(*box, 0.1f, Record("waited")),
              Together({MoveLocalTo(box, Axis::X, 2, 0.1f), MoveLocalTo(box, Axis::Y, 2, 0.2f).Then(Record("up"))})})
        .Repeat(2)
        .Then(Record("done"));
    Run(0.3f);
    EXPECT_LT(glm::distance(box->localPosition(), Vec3(2, 1, 0)), 1e-5f);
    EXPECT_THAT(recorded, ElementsAre("right", "waited"));
    Run(0.2f); // 0.1 s into the second round
    EXPECT_LT(glm::distance(box->localPosition(), Vec3(1, 0, 0)), 1e-5f);
    Run(0.3f);
    EXPECT_EQ(box->localPosition(), Vec3(2, 2, 0));
    EXPECT_THAT(recorded, ElementsAre("right", "waited", "up", "right", "waited", "up", "done"));
}

TEST_F(TweenTest, FailingTweenStillEnds)
{
    Animate(*box, 0, 1, 0.2f, [](float) { throw std::runtime_error("no such value"); }).Then(Record("end"));
    MoveLocalTo(box, {1, 0, 0}, 0.2f);
    Run(0.3f);
    EXPECT_EQ(x(), 1);
    EXPECT_THAT(recorded, ElementsAre("end"));
}
} // namespace
} // namespace engine
