#include "engine/scene/Spawn.h"

#include <algorithm>

#include <gtest/gtest.h>

#include "engine/base/Callback.h"
#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"

namespace engine {
namespace {
Signal<> s_signal;

// Records its creation, start and destruction, and each signal it receives.
class EventRecorder : public Component {
    COMPONENT(EventRecorder, Component, note)
public:
    static inline std::string s_events;
protected:
    void OnCreate() override
    {
        s_events += 'c';
        s_signal.Add({this, [] { s_events += 'n'; }});
    }
    void OnStart() override { s_events += 's'; }
    void OnDestroy() override { s_events += 'd'; }
private:
    std::string note;
};

class SpawnTest : public testing::Test {
protected:
    SpawnTest()
    {
        Classes<Component>::Add<EventRecorder>();
        Clock::Restart(DateTime::Of(2026, 1, 1));
        Frame::SetStepped(true);
    }
    ~SpawnTest() override
    {
        ClearSpawnPools();
        Scene::Clear();
        Frame::Reset();
    }

    static constexpr const char* LOG = R"({"name": "log", "turn": [0, 90, 0], "scale": 2,
                                           "children": [{"name": "bark"}]})";
    Asset<Template> log = Asset<Template>::Own("log", ReadTemplate(LOG, "log"));
};

TEST_F(SpawnTest, ReusedInstanceIsReset)
{
    const Ref<SceneObject> back = SceneObject::Create("back");
    const Ref<SceneObject> first = Spawn(log, back).Release();
    SceneObject* const address = first.get();
    first->SetName("plank");
    first->SetLocalScale(0);
    first->SetLocalAngles({1, 2, 3});
    first->child(0).SetActive(false);
    SceneObject::Create("sticker", first);
    Despawn(first);
    EXPECT_FALSE(first);
    EXPECT_EQ(back->childCount(), 0);
    back->Destroy(); // pooled instances aren't destroyed with it
    Frame::Run(16'667);

    const Spawned again = Spawn(log);
    EXPECT_EQ(again.get().get(), address);
    EXPECT_EQ(again->name(), "log");
    EXPECT_TRUE(again->isActiveInScene());
    EXPECT_TRUE(again->child(0).isActiveInScene());
    EXPECT_EQ(again->localScale(), Vec3(2));
    EXPECT_NEAR(again->localAngles().y, 90, 1e-3f);
    EXPECT_FALSE(again->Child("sticker"));
}

// Components don't need to support pooling.
TEST_F(SpawnTest, ReusedInstanceIsCreatedAndStartedAgain)
{
    const auto sign = Asset<Template>::Own(
        "sign", ReadTemplate(R"({"name": "sign", "components": [{"class": "EventRecorder"}]})", "sign"));
    for (int visit = 0; visit < 3; ++visit) {
        const Spawned spawned = Spawn(sign);
        Frame::Run(16'667);
        s_signal();
        EXPECT_EQ(std::exchange(EventRecorder::s_events, {}), "csn") << visit;
    }
    s_signal();
    ClearSpawnPools();
    Frame::Run(16'667);
    EXPECT_EQ(std::exchange(EventRecorder::s_events, {}), "d");
}

TEST_F(SpawnTest, DespawningTwiceOrTooLateIsHarmless)
{
    const Ref<SceneObject> world = SceneObject::Create("world");
    Spawned one = Spawn(log, world);
    Despawn(one.get());
    Despawn(one.get());
    const Spawned a = Spawn(log), b = Spawn(log);
    EXPECT_NE(a.get().get(), b.get().get());

    Spawned lost = Spawn(log, world);
    world->Destroy();
    Frame::Run(16'667);
    EXPECT_FALSE(lost);
    lost = {};
    EXPECT_TRUE(Spawn(log));
    EXPECT_FALSE(Spawn(nullptr));
}

TEST_F(SpawnTest, FullPoolDestroysReturnedInstances)
{
    LimitSpawnPool(log, 1);
    Spawned a = Spawn(log), b = Spawn(log);
    SceneObject* const kept = a.get().get();
    a = {};
    const Ref<SceneObject> surplus = b.get();
    b = {};
    EXPECT_TRUE(surplus->isDying());
    EXPECT_EQ(Spawn(log).get().get(), kept);
    LimitSpawnPool(log, 0);
    EXPECT_TRUE(kept->isDying()) << "lowering the limit should destroy surplus instances immediately";
}

TEST_F(SpawnTest, ClearedPoolWorksAgainInTheSameFrame)
{
    Spawned old = Spawn(log);
    ClearSpawnPools();
    old = {};
    const Spawned next = Spawn(log);
    Frame::Run(16'667);
    EXPECT_TRUE(next && next->isActiveInScene());
}

TEST_F(SpawnTest, WatchersSeeReusedInstanceMove)
{
    const auto isReported = [](const Spawned& spawned) {
        const auto moved = SceneObject::TakeMoved(Watcher::Render);
        return std::ranges::find(moved, spawned.get()) != moved.end();
    };
    Spawned first = Spawn(log);
    first->Watch(Watcher::Render);
    EXPECT_TRUE(isReported(first));
    first->SetLocalPosition({1, 0, 0}); // nobody checks before it returns to the pool
    first = {};
    const Spawned again = Spawn(log);
    again->Watch(Watcher::Render);
    EXPECT_TRUE(isReported(again));
    again->SetLocalPosition({2, 0, 0});
    EXPECT_TRUE(isReported(again));
}
} // namespace
} // namespace engine
