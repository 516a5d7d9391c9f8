/*
 * Plays a clip from the real content on a machine and compares the moved node with the clip's own
 * track, first while playing and then while held.
 */
#include "engine/animation/ClipPlayer.h"

#include <gtest/gtest.h>

#include "engine/animation/Animation.h"
#include "engine/assets/Model.h"
#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"

namespace engine {
namespace {
TEST(ClipPlayerTest, PlaysMachineClipInTheGivenTime)
{
    StartAnimation();
    Clock::Restart(DateTime::Of(2026, 1, 1));
    Frame::SetStepped(true);
    ASSERT_TRUE(Pack::Mount("content"));
    SceneObject& machine = SceneObject::Create("Machine_Iron2");
    const Asset<Clip> clip = Assets::Load<Clip>("Machine_Iron2/Clip");
    ASSERT_TRUE(clip);
    const Clip::Track& moved = clip->tracks.back();
    SceneObject& node = SceneObject::Create(moved.node, machine);
    ClipPlayer& player = machine.Add<ClipPlayer>();

    int events = 0;
    player.Play("Clip", 0.5f);
    player.playing()->events.at(0).call = {&player, [&events] { ++events; }};
    for (int i = 0; i < 3; ++i) { // 0.3 of 0.5 s; the event is in the middle
        EXPECT_EQ(events, 0);
        Frame::Run(100'000);
    }
    EXPECT_EQ(events, 1);
    // 0.3 s of 0.5 s is 0.6 of the clip, whatever its own length.
    EXPECT_LT(glm::distance(node.localPosition(), moved.At(0.6f).position), 1e-4f);
    // A quaternion and its negative are the same rotation, so the sign of the dot product doesn't
    // matter.
    EXPECT_GT(std::abs(glm::dot(node.localRotation(), moved.At(0.6f).rotation)), 0.9999f);

    // Holding pins the clip at a quarter, so the frame that follows must not move the node on.
    player.Hold("Clip", 0.25f);
    Frame::Run(100'000);
    EXPECT_LT(glm::distance(node.localPosition(), moved.At(0.25f).position), 1e-4f);
    Scene::Clear();
    Frame::Reset();
    Pack::Clear();
}
} // namespace
} // namespace engine
