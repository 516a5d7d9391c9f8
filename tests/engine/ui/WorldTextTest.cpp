#include <gtest/gtest.h>

#include "engine/assets/Pack.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Render.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "engine/ui/Ui.h"

namespace engine {
namespace {
constexpr int SIZE = 256;

// Draws a sign and a picture in the world without a display, and counts their pixels.
class WorldTextTest : public testing::TestWithParam<Quality> {
protected:
    WorldTextTest()
    {
        Pack::Mount("content");
        EXPECT_TRUE(Window::isOpen() || Window::Open({"test", SIZE, SIZE, false})); // and stays so
        SetQuality(GetParam());
        StartUi();
        Frame::SetStepped(true);
        Camera& camera = SceneObject::Create("camera").Add<Camera>();
        camera.object().SetTag(Camera::MAIN);
        camera.object().SetPosition({0, 0, -10});
        camera.background = {0, 0, 0, 1};
        camera.nearest = 1;
    }
    ~WorldTextTest() override
    {
        Frame::Reset();
        Scene::Clear();
        StopUi();
        StopRender();
        Pack::Clear();
    }

    static int RedPixels()
    {
        int count = 0;
        for (int i = 0; i < 2; ++i)
            Frame::Run(Frame::STEPPED);
        const std::vector<std::uint8_t> pixels = Window::Pixels();
        for (std::size_t i = 0; i < pixels.size(); i += 4)
            count += pixels[i] > 200 && pixels[i + 1] < 60;
        return count;
    }
};
} // namespace

TEST_P(WorldTextTest, TextsAndSpritesAreHiddenByWhatStandsBeforeThem)
{
    for (
        const char* const flat :
        {R"({ "name": "sign", "canvas": 50, "size": [300, 100], "scale": 0.01, "text": "SOLD", "textSize": 90, "textColor": "#ff0000" })",
         R"({ "name": "spot", "components": [ { "class": "SpriteRenderer", "sprite": "ui_white", "color": "#ff0000", "size": [3, 1], "order": 50 } ] })"}) {
        SceneObject& sign = Instantiate(ReadTemplate(flat, "sign")->original());
        const int all = RedPixels();
        EXPECT_GT(all, 500) << flat;
        SceneObject& wall = SceneObject::Create("wall");
        wall.Add<MeshRenderer>().SetModel(Asset<Model>::Own("box", std::make_unique<Model>(Model::StandIn())));
        wall.Find<MeshRenderer>()->SetTint({0, 1, 1, 1});
        wall.SetLocalScale(6);
        wall.SetPosition({0, -3, 5});
        EXPECT_EQ(RedPixels(), all) << "what stands behind it changes nothing: " << flat;
        wall.SetPosition({3, -3, -3.5f});
        const int half = RedPixels();
        EXPECT_GT(half, all / 5) << flat;
        EXPECT_LT(half, all * 4 / 5) << flat;
        wall.SetPosition({0, -3, -3.5f});
        EXPECT_EQ(RedPixels(), 0) << flat;
        sign.Destroy();
        wall.Destroy();
    }
}

INSTANTIATE_TEST_SUITE_P(Qualities, WorldTextTest, testing::Values(Quality::Full, Quality::Simple));
} // namespace engine
