#include "framework/core/Singleton.h"

#include <gmock/gmock.h>

#include "tests/framework/core/CoreTest.h"

namespace game {
namespace {
using testing::ElementsAre;

class Lamp : public TMonoSingleton<Lamp> {
    COMPONENT(Lamp, Component)
public:
    void OnSingletonInit() override { Write("lamp lit by " + S().object().name()); }
protected:
    void OnCreate() override { S(); }
};

class SingletonTest : public CoreTest {};
} // namespace

TEST_F(SingletonTest, ComponentSingletonIsAdoptedOrCreatedOnce)
{
    engine::Classes<Component>::Add<Lamp>();
    const Ref<Lamp> made = Lamp::S();
    EXPECT_THAT(TakeEvents(), ElementsAre("lamp lit by Singleton of Lamp"));
    made->object().Destroy();
    RunFrames(1);
    EXPECT_FALSE(Lamp::hasInstance());
    SceneObject::Create("harbour").Add<Lamp>();
    EXPECT_EQ(Lamp::S().object().name(), "harbour");
    EXPECT_THAT(TakeEvents(), ElementsAre("lamp lit by harbour"));
}
} // namespace game
