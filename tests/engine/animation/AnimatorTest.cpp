/*
 * Drives an Animator through frames of chosen length and checks which callbacks fire, when waiting
 * code resumes and where the joints end up. The fixture puts the animator and a waiting component
 * on one figure and collects the names of fired callbacks in a shared list. Tests start clips
 * built in memory, run frames given in microseconds, then compare the list or the joints' places.
 * Callbacks are attached after a clip has started, so this must happen before the next frame.
 */
#include "engine/animation/Animator.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/animation/Animation.h"
#include "engine/animation/LimbSolver.h"
#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Spawn.h"

namespace engine {
namespace {
using testing::ElementsAre;
using testing::IsEmpty;

constexpr float TOLERANCE = 1e-4f;

// Each track has a single key, so the pose stays constant while time passes. Event times are
// shares of the clip's length: 0.5 in a clip of 0.4 s comes at 0.2 s. The turn is in degrees about
// the x axis.
Asset<Clip> MakeClip(float seconds, bool loops, std::vector<float> eventTimes, float turn = 0)
{
    auto clip = std::make_unique<Clip>();
    clip->seconds = seconds;
    clip->loops = loops;
    clip->eventTimes = std::move(eventTimes);
    for (const char* joint : {"Root", "Arm", "Forearm", "Hand"})
        clip->tracks.push_back({joint, {{.position = {0, 1, 0}, .rotation = Euler({turn, 0, 0})}}});
    return Asset<Clip>::Own("clip", std::move(clip));
}

// Four joints in a chain, each one above its parent.
Asset<Skeleton> ChainSkeleton()
{
    auto chain = std::make_unique<Skeleton>();
    // The size is read before the joint is added, so the parents are -1, 0, 1 and 2.
    for (const char* joint : {"Root", "Arm", "Forearm", "Hand"})
        chain->joints.push_back({joint, int(chain->joints.size()) - 1, {.position = {0, 1, 0}}});
    return Asset<Skeleton>::Own("chain", std::move(chain));
}

class WaitRecorder : public Component {
    COMPONENT(WaitRecorder, Component)
public:
    Routine Await(Wait wait)
    {
        co_await wait;
        isDone = true;
    }
    bool isDone = false;
};

class AnimatorTest : public testing::Test {
protected:
    AnimatorTest()
    {
        Classes<Component>::Add<WaitRecorder>();
        StartAnimation();
        Clock::Restart(DateTime::Of(2026, 1, 1));
        Frame::SetStepped(true);
        SceneObject& figure = SceneObject::Create("figure");
        animator = figure.Add<Animator>();
        waiting = figure.Add<WaitRecorder>();
    }
    ~AnimatorTest() override
    {
        Scene::Clear();
        Frame::Reset();
    }

    Callback<> Record(std::string what)
    {
        return {animator.get(), [this, what = std::move(what)] { recorded.push_back(what); }};
    }
    // Names the callbacks after the event's index, so the list shows which events fired and in
    // which order.
    PlayingClip& PlayRecorded(int layer, const Asset<Clip>& clip, float fade = 0.2f)
    {
        PlayingClip& playing = animator->Play(layer, clip, fade);
        for (std::size_t i = 0; i < playing.events.size(); ++i)
            playing.events[i].call = Record(std::to_string(i));
        playing.onEnd = Record("end");
        return playing;
    }
    Vec3 PlaceOf(int joint)
    {
        const JointMatrix& matrix = animator->Palette()[std::size_t(joint)];
        return {matrix.rows[0].w, matrix.rows[1].w, matrix.rows[2].w};
    }

    Ref<Animator> animator;
    Ref<WaitRecorder> waiting;
    std::vector<std::string> recorded;
};

TEST_F(AnimatorTest, EventsFireOncePerLoopAtAnyFrameRate)
{
    const std::vector<int> frames[]{{16'667}, {100'000}, {1, 99'999, 7'000, 33'333}, {46'000}, {0, 54'000}};
    // At speed 25, a frame of 0.1 s covers 2.5 s of clip time, about 19 rounds, and the events of
    // each round must be counted.
    for (const float speed : {1.0f, 0.3f, 25.0f})
        for (const std::vector<int>& lengths : frames) {
            PlayRecorded(1, MakeClip(0.13f, true, {0, 0.46f, 1})).speed = speed;
            double passed = 0;
            for (std::size_t i = 0; passed < 1.03; ++i) {
                Frame::Run(lengths[i % lengths.size()]);
                passed += lengths[i % lengths.size()] / 1e6;
            }
            SCOPED_TRACE(passed);
            const double rounds = passed * double(speed) / 0.13;
            const auto count = [this](const char* what) { return int(std::ranges::count(recorded, what)); };
            EXPECT_EQ(count("0"), int(rounds) + 1);
            // After 2.5 rounds, the event at 0.46 has fired int(3.04) = 3 times; after 2.4 rounds,
            // int(2.94) = 2 times.
            EXPECT_EQ(count("1"), int(rounds + 0.54));
            EXPECT_EQ(count("2"), int(rounds));
            // A looping clip reports its end once. Even the slowest case plays 1.03 * 0.3 / 0.13 =
            // 2.4 rounds.
            EXPECT_EQ(count("end"), 1);
            recorded.clear();
        }
}

TEST_F(AnimatorTest, ReplacedClipFiresNoMoreEvents)
{
    const Asset<Clip> clip = MakeClip(1, false, {0.5f});
    const Ref<PlayingClip> first = PlayRecorded(1, clip);
    waiting->Await(animator->End(1));
    Frame::Run(100'000);
    EXPECT_FALSE(waiting->isDone);
    animator->Play(1, MakeClip(2, true, {}), 5); // the first clip stays visible for seconds
    EXPECT_FALSE(first);
    for (int i = 0; i < 20; ++i)
        Frame::Run(100'000);
    EXPECT_THAT(recorded, IsEmpty());
    // The replaced clip's end callback stays silent, but code that waits for the end must still be
    // released.
    EXPECT_TRUE(waiting->isDone);
}

TEST_F(AnimatorTest, EventCallbackMayStartAnotherClip)
{
    PlayingClip& playing = PlayRecorded(0, MakeClip(0.1f, true, {0.2f, 0.4f}));
    // This event comes at 0.02 s, in a frame that also passes the second event at 0.04 s and the
    // end at 0.1 s. Neither may fire once the callback has replaced the clip. The "0" recorded
    // later is the new clip's event at 0.05 s.
    playing.events[0].call = {animator.get(), [this] { PlayRecorded(0, MakeClip(1, false, {0.05f}), 0); }};
    Frame::Run(100'000);
    EXPECT_THAT(recorded, IsEmpty());
    Frame::Run(100'000);
    EXPECT_THAT(recorded, ElementsAre("0"));
}

TEST_F(AnimatorTest, FadingLayerFiresNoEventsUntilReplayed)
{
    const Asset<Clip> clip = MakeClip(0.4f, true, {0.5f});
    PlayRecorded(1, clip);
    Frame::Run(100'000);
    animator->FadeLayer(1, 0, 0.5f);
    Frame::Run(100'000);
    EXPECT_THAT(recorded, IsEmpty());
    animator->Play(1, clip, 0.2f, From::Here); // continues the same clip with its callbacks
    // The clip went on to 0.2 s while fading. These frames take it past its end at 0.4 s to the
    // second round's event at 0.6 s.
    for (int i = 0; i < 4; ++i)
        Frame::Run(100'000);
    EXPECT_THAT(recorded, ElementsAre("end", "0"));
    animator->FadeLayer(1, 0, 0.1f);
    Frame::Run(100'000);
    EXPECT_FALSE(animator->playing(1));
}

TEST_F(AnimatorTest, MissingClipLastsOneSecond)
{
    PlayRecorded(0, nullptr);
    for (int i = 0; i < 9; ++i)
        Frame::Run(100'000);
    EXPECT_THAT(recorded, IsEmpty());
    Frame::Run(100'000);
    EXPECT_THAT(recorded, ElementsAre("end"));
}

TEST_F(AnimatorTest, PooledFigureAnimatesAgain)
{
    const char* const text = R"({"name": "worker", "components": [{"class": "Animator"}]})";
    const auto worker = Asset<Template>::Own("worker", ReadTemplate(text, "worker"));
    for (int round = 0; round < 3; ++round) {
        const Spawned spawned = Spawn(worker);
        // The recording helpers use the fixture's animator, so it must refer to this round's
        // figure.
        animator = spawned->Find<Animator>();
        PlayRecorded(0, MakeClip(0.2f, true, {0.25f}));
        Frame::Run(100'000);
        EXPECT_THAT(std::exchange(recorded, {}), ElementsAre("0"));
    }
    ClearSpawnPools();
}

TEST_F(AnimatorTest, UpperLayerMovesOnlyMaskedJoints)
{
    animator->SetSkeleton(ChainSkeleton());
    animator->SetMask(1, {"Forearm"});
    animator->Play(0, MakeClip(1, true, {}, 0));
    // Two frames of 0.1 s complete this fade. If the turn also reached Root or Arm, the forearm
    // itself would leave its place at height 3.
    animator->Play(1, MakeClip(1, true, {}, 90), 0.2f);
    Frame::Run(100'000);
    Frame::Run(100'000);
    EXPECT_LT(glm::distance(PlaceOf(2), Vec3(0, 3, 0)), TOLERANCE);
    EXPECT_LT(glm::distance(PlaceOf(3), Vec3(0, 3, 1)), TOLERANCE); // the forearm has turned forward
}

TEST_F(AnimatorTest, HandReachesItsTargetAndMovesAttachedObjects)
{
    animator->object().SetPosition({10, 0, 0});
    const Ref<SceneObject> hand = SceneObject::Create("Hand", animator->object());
    const Ref<SceneObject> grip = SceneObject::Create("grip");
    const Ref<LimbSolver> solver = hand->Add<LimbSolver>();
    animator->SetSkeleton(ChainSkeleton());
    animator->Play(0, MakeClip(1, true, {}, 10));
    solver->target = grip;
    const struct {
        Vec3 grip, hand;
    } cases[]{
        {{10.5f, 2.5f, 1}, {10.5f, 2.5f, 1}},
        {{10, 1, 1}, {10, 1, 1}},
    };
    for (const auto& [from, to] : cases) {
        grip->SetPosition(from);
        Frame::Run(16'667);
        animator->Palette();
        EXPECT_LT(glm::distance(hand->position(), to), 0.01f);
    }
    solver->target = nullptr;
    Frame::Run(16'667);
    // Without a target, the hand returns to the clip's pose. Joints turned by 10 degrees each put
    // it at about (10, 3.8, 1), some 2.8 above the grip.
    EXPECT_GT(glm::distance(hand->position(), grip->position()), 1);
}
} // namespace
} // namespace engine
