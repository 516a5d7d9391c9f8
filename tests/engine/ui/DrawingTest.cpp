#include "tests/engine/ui/UiTestScreen.h"

#include "engine/render/SpriteRenderer.h"

namespace engine {
namespace {
constexpr int WIDTH = 180, HEIGHT = 320;

// The strongest of red, green and blue at a point of the canvas, relative to its middle.
char ColourAt(Vec2 point)
{
    const std::vector<std::uint8_t> pixels = Window::Pixels();
    const int x = int((point.x / 720 + 0.5f) * WIDTH), y = int((0.5f - point.y / 1280) * HEIGHT);
    const std::uint8_t* const pixel = &pixels.at(std::size_t(y * WIDTH + x) * 4);
    return "rgb"[std::max_element(pixel, pixel + 3) - pixel];
}
} // namespace

class DrawingTest : public UiTestScreen {
protected:
    // Draws various elements on a red background and returns the colours at the checked points.
    std::string Draw()
    {
        if (!Window::Open({"test", WIDTH, HEIGHT, false}))
            return "no window";
        SceneObject& panel = Build(R"({ "name": "panel", "stretch": true, "canvas": 10, "children": [
            { "name": "ground", "stretch": true, "image": "", "tint": "#FF0000" },
            { "name": "half full", "size": [720, 200], "at": [0, 400], "image": "", "tint": "#00FF00", "share": 0.5 },
            { "name": "window", "size": [200, 200], "at": [0, -400], "mask": true, "children": [
                { "name": "wide", "size": [720, 200], "image": "", "tint": "#0000FF" } ] },
            { "name": "sprite", "size": 0, "scale": 100, "components": [
                { "class": "SpriteRenderer", "sprite": "ui_white", "size": [7.2, 2], "color": [0, 1, 0, 1], "order": 20 } ] },
            { "name": "high", "size": [360, 200], "at": [-180, 0], "canvas": 30, "image": "", "tint": "#0000FF" } ] })");
        panel.SetLayer("UI", true);
        std::string seen;
        const auto look = [&seen](std::initializer_list<Vec2> points) {
            Run(1);
            for (const Vec2 point : points)
                seen += ColourAt(point);
            seen += ' ';
        };
        look({{-180, 400}, {180, 400}}); // inside and outside the filled part
        look({{0, -400}, {200, -400}});  // inside and outside the mask
        look({{-180, 0}, {180, 0}});     // the canvas above the sprite, and the sprite itself
        panel.Child("high")->SetLayer("HiddenUI", true);
        look({{-180, 0}});
        panel.FindBelow<SpriteRenderer>()->SetSortingOrder(5);
        look({{-180, 0}});
        return seen;
    }
};

// Runs in a separate process, since an open window would affect the other tests.
TEST_F(DrawingTest, CanvasesMasksAndSpritesAreDrawnInOrder)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(
        {
            std::fprintf(stderr, "seen: %s", Draw().c_str());
            std::_Exit(0);
        },
        testing::ExitedWithCode(0), "seen: gr br bg g r ");
}
} // namespace engine
