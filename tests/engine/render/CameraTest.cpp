#include "engine/render/Camera.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/platform/Window.h"
#include "engine/render/CameraRig.h"
#include "engine/render/Render.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"

namespace engine {
namespace {
class CameraTest : public testing::Test {
protected:
    CameraTest()
    {
        StartRender();
        Frame::SetStepped(true);
        Window::SetSize(720, 1280);
    }
    ~CameraTest() override { Frame::Reset(); }

    static Camera& Make(Vec3 place, Vec3 aim)
    {
        Camera& camera = SceneObject::Create("camera").Add<Camera>();
        camera.object().SetPosition(place);
        camera.object().LookAt(aim);
        return camera;
    }
};

testing::Matcher<Vec3> Near(Vec3 point)
{
    return testing::ResultOf([point](Vec3 other) { return glm::distance(point, other); }, testing::Lt(0.001f));
}
} // namespace

TEST_F(CameraTest, ConvertsBetweenWorldAndScreenPoints)
{
    for (const bool isOrthographic : {false, true}) {
        Camera& camera = Make({3, 12, -9}, {3, 0, 2});
        camera.isOrthographic = isOrthographic;
        EXPECT_THAT(camera.ToViewport({3, 0, 2}), Near({0.5f, 0.5f, std::sqrt(265.0f)}));
        EXPECT_GT(camera.ToViewport({4, 0, 2}).x, 0.5f) << "x should point to the right when looking along z";
        EXPECT_GT(camera.ToViewport({3, 0, 5}).y, 0.5f) << "distant points on the ground should appear higher";
        EXPECT_LT(camera.ToViewport({3, 24, -20}).z, 0) << "points behind the camera have a negative depth";
        for (const Vec3 point : {Vec3(0, 1, 0), Vec3(5, -2, 9)}) {
            EXPECT_THAT(camera.ToWorld(camera.ToViewport(point)), Near(point));
            EXPECT_THAT(camera.ScreenToWorld(camera.ToScreen(point)), Near(point));
        }
        const Vec4 clip = camera.projection() * camera.view() * Vec4(5, -2, 9, 1);
        EXPECT_NEAR(clip.x / clip.w / 2 + 0.5f, camera.ToViewport({5, -2, 9}).x, 0.001f)
            << "ToViewport must agree with the matrices used for drawing";
    }
}

TEST_F(CameraTest, CamerasAreFoundByTagAndSortedByDepth)
{
    EXPECT_FALSE(Camera::Main());
    Camera& ui = Make({0, 0, 0}, {0, 0, 1});
    Camera& world = Make({0, 0, 0}, {0, 0, 1});
    ui.depth = 10;
    world.object().SetTag(Camera::MAIN);
    EXPECT_EQ(Camera::Main().get(), &world);
    EXPECT_THAT(Camera::All(), testing::ElementsAre(Ref<Camera>(world), Ref<Camera>(ui)));
    world.object().SetActive(false);
    EXPECT_THAT(Camera::All(), testing::ElementsAre(Ref<Camera>(ui)));
    EXPECT_FALSE(Camera::Main());
}

TEST_F(CameraTest, CameraRendersOnlyItsLayers)
{
    Camera& camera = Make({0, 0, 0}, {0, 0, 1});
    SceneObject& thing = SceneObject::Create("thing");
    EXPECT_TRUE(camera.sees(thing));
    thing.SetLayer("UI");
    camera.hidden = {"UI"};
    EXPECT_FALSE(camera.sees(thing));
    camera.hidden = {};
    camera.seen = {"Default"};
    EXPECT_FALSE(camera.sees(thing));
}

TEST_F(CameraTest, TallScreensKeepTheWidthAndWideOnesTheHeight)
{
    const Camera& camera = Make({0, 0, 0}, {0, 0, 1});
    const auto edge = [&camera](int width, int height) {
        Window::SetSize(width, height);
        EXPECT_THAT(camera.ToWorld(camera.ToViewport({3, 2, 20})), Near({3, 2, 20}));
        return camera.ToWorld({1, 1, 20});
    };
    const Vec3 phone = edge(720, 1280), longer = edge(720, 1600), wide = edge(1280, 800);
    EXPECT_NEAR(longer.x, phone.x, 1e-3f);
    EXPECT_NEAR(longer.y / phone.y, 1600.0f / 1280, 1e-3f);
    EXPECT_NEAR(wide.y, phone.y, 1e-3f);
    EXPECT_GT(wide.x, phone.x);
    Window::SetSize(720, 1280);
}

TEST_F(CameraTest, RigWithHighestPriorityDrivesTheCamera)
{
    Camera& camera = Make({0, 0, 0}, {0, 0, 1});
    camera.object().SetTag(Camera::MAIN);
    SceneObject& player = SceneObject::Create("player");
    CameraRig& rig = SceneObject::Create("rig").Add<CameraRig>();
    rig.object().SetAngles({45, 30, 0});
    rig.target = player;
    rig.offset = {1, 10, -5};
    rig.fieldOfView = 50;
    player.SetPosition({3, 0, 3});
    player.SetAngles({0, 180, 0});
    Frame::Run(Frame::STEPPED);
    EXPECT_THAT(camera.position(), Near({4, 10, -2}));
    EXPECT_THAT(camera.object().angles(), Near({45, 30, 0}));
    EXPECT_EQ(camera.fieldOfView, 50);

    CameraRig& other = SceneObject::Create("tour").Add<CameraRig>();
    other.object().SetPosition({0, 50, 0});
    Frame::Run(Frame::STEPPED);
    EXPECT_THAT(camera.position(), Near({0, 50, 0})) << "of equal priorities, the newest rig should win";
    rig.priority = 11;
    Frame::Run(Frame::STEPPED);
    EXPECT_THAT(camera.position(), Near({4, 10, -2}));
    player.Destroy();
    Frame::Run(Frame::STEPPED);
    Frame::Run(Frame::STEPPED);
    EXPECT_THAT(camera.position(), Near({4, 10, -2})) << "a rig without a target should stay where it is";
}
} // namespace engine
