#include <functional>

#include <gtest/gtest.h>

#include "engine/assets/Pack.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Render.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "engine/ui/Text.h"
#include "engine/ui/Ui.h"
#include "tests/Named.h"

namespace engine {
namespace {
constexpr int SIZE = 256;

// Draws a sign and a sprite in the world without a display and counts their pixels.
class WorldTextTest : public testing::TestWithParam<Quality> {
protected:
    WorldTextTest()
    {
        Pack::Mount("content");
        EXPECT_TRUE(Window::isOpen() || Window::Open({"test", SIZE, SIZE, false})); // it stays open for all tests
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

TEST_P(WorldTextTest, TextsAndSpritesAreHiddenByObjectsInFront)
{
    for (
        const char* const flat :
        {R"({ "name": "sign", "canvas": 50, "size": [300, 100], "scale": 0.01, "text": "SOLD", "textSize": 90, "textColor": "#ff0000" })",
         R"({ "name": "spot", "components": [ { "class": "SpriteRenderer", "sprite": "ui_white", "color": "#ff0000", "size": [3, 1], "order": 50 } ] })"}) {
        SceneObject& sign = Instantiate(ReadTemplate(flat, "sign")->original());
        const int all = RedPixels();
        EXPECT_GT(all, 500) << flat;
        SceneObject& wall = SceneObject::Create("wall");
        wall.Add<MeshRenderer>().SetModel(Asset<Model>::Own("box", std::make_unique<Model>(Model::Placeholder())));
        wall.Find<MeshRenderer>()->SetTint({0, 1, 1, 1});
        wall.SetLocalScale(6);
        wall.SetPosition({0, -3, 5});
        EXPECT_EQ(RedPixels(), all) << "objects behind it must not cover it: " << flat;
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

// Unchanged texts keep their vertices from frame to frame.
TEST_P(WorldTextTest, ChangedSignLooksLikeRebuiltOne)
{
    SceneObject& sign = Instantiate(ReadTemplate(R"({ "name": "sign", "canvas": 50, "size": [600, 600], "scale": 0.01,
        "children": [ { "name": "a", "at": [0, 150], "size": [500, 100], "text": "LOGS", "textSize": 90 },
                      { "name": "b", "at": [0, 0], "size": [500, 100], "text": "12", "textSize": 90 },
                      { "name": "c", "at": [0, -150], "size": [500, 100], "text": "COINS", "textSize": 90 } ] })",
                                                 "sign")
                                        ->original());
    Text *const a = sign.child(0).Find<Text>().get(), *const b = sign.child(1).Find<Text>().get(),
                *const c = sign.child(2).Find<Text>().get();
    const auto picture = [] {
        Frame::Run(Frame::STEPPED);
        return Window::Pixels();
    };
    picture(); // the first picture loads resources
    std::vector<std::uint8_t> before = picture();
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"longer", [&] { b->SetText("12345"); }},
        {"shorter", [&] { b->SetText("7"); }},
        {"as long", [&] { b->SetText("8"); }},
        {"hidden", [&] { a->object().SetActive(false); }},
        {"shown", [&] { a->object().SetActive(true); }},
        {"red",
         [&] {
             c->SetColor({1, 0, 0, 1});
         }},
        {"moved",
         [&] {
             a->object().SetLocalPosition({40, 150, 0});
         }},
        {"last one hidden", [&] { c->object().SetActive(false); }},
        {"all swapped", [&] { a->SetText("8"), b->SetText("LOGS"), c->object().SetActive(true); }},
    };
    for (const auto& [name, change] : changes) {
        change();
        const std::vector<std::uint8_t> changed = picture();
        EXPECT_NE(changed, before) << name;
        for (Text* const text : {a, b, c})
            text->Graphic::Redraw();
        EXPECT_EQ(changed, picture()) << name;
        before = changed;
    }
}

INSTANTIATE_TEST_SUITE_P(Qualities, WorldTextTest, testing::Values(Quality::Full, Quality::Simple),
                         Named("Full", "Simple"));
} // namespace engine
