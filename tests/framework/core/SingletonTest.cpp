#include "framework/core/Singleton.h"

#include <gmock/gmock.h>

#include "tests/framework/core/CoreTest.h"

namespace game {
namespace {
using testing::ElementsAre;

class TestSingleton : public TMonoSingleton<TestSingleton> {
    COMPONENT(TestSingleton, Component)
public:
    void OnSingletonInit() override { Write("initialised on " + S().object().name()); }
protected:
    void OnCreate() override { S(); }
};

class SingletonTest : public CoreTest {};
} // namespace

TEST_F(SingletonTest, ComponentSingletonIsAdoptedOrCreatedOnce)
{
    engine::Classes<Component>::Add<TestSingleton>();
    const Ref<TestSingleton> created = TestSingleton::S();
    EXPECT_THAT(TakeEvents(), ElementsAre("initialised on Singleton of TestSingleton"));
    created->object().Destroy();
    RunFrames(1);
    EXPECT_FALSE(TestSingleton::hasInstance());
    SceneObject::Create("parent").Add<TestSingleton>();
    EXPECT_EQ(TestSingleton::S().object().name(), "parent");
    EXPECT_THAT(TakeEvents(), ElementsAre("initialised on parent"));
}
} // namespace game
