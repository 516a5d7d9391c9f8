#include "tests/engine/ui/UiTestScreen.h"

#include "engine/scene/Spawn.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"

namespace engine {
namespace {
class LayoutTest : public UiTestScreen {
protected:
    // In canvas units, from the screen's upper left corner, y pointing down.
    static std::array<int, 4> BoxOf(const SceneObject& widget)
    {
        const Vec2 lower = ScreenOf(widget, {0, 0}), upper = ScreenOf(widget, {1, 1});
        const float unit = std::min(Window::size().x / 720, Window::size().y / 1280);
        const auto whole = [unit](float pixels) { return int(std::lround(pixels / unit)); };
        return {whole(lower.x), whole(Window::size().y - upper.y), whole(upper.x - lower.x), whole(upper.y - lower.y)};
    }
};
} // namespace

TEST_F(LayoutTest, AnchorsHoldOnEveryScreen)
{
    SceneObject& panel = Build(R"({ "name": "panel", "stretch": true, "children": [
        { "name": "corner", "anchor": "top right", "box": [14, 20, 92, 60] },
        { "name": "drawn", "box": [30, 40, 100, 50] },
        { "name": "board", "size": [600, 400], "at": [0, 10] },
        { "name": "foot", "stretch": [20, null, 20, 30], "size": [0, 100] } ] })");
    struct Case {
        const char* name;
        int width, height;
        std::array<int, 4> corner, drawn, board, foot;
    };
    const Case cases[] = {
        {"phone", 720, 1280, {614, 20, 92, 60}, {30, 40, 100, 50}, {60, 430, 600, 400}, {20, 1150, 680, 100}},
        {"long phone", 720, 1600, {614, 20, 92, 60}, {30, 40, 100, 50}, {60, 590, 600, 400}, {20, 1470, 680, 100}},
        {"sharp phone", 1080, 1920, {614, 20, 92, 60}, {30, 40, 100, 50}, {60, 430, 600, 400}, {20, 1150, 680, 100}},
        {"desktop", 1280, 1280, {1174, 20, 92, 60}, {30, 40, 100, 50}, {340, 430, 600, 400}, {20, 1150, 1240, 100}},
    };
    for (const Case& screen : cases) {
        SCOPED_TRACE(screen.name);
        Window::SetSize(screen.width, screen.height);
        EXPECT_EQ(BoxOf(*panel.Child("corner")), screen.corner);
        EXPECT_EQ(BoxOf(*panel.Child("drawn")), screen.drawn);
        EXPECT_EQ(BoxOf(*panel.Child("board")), screen.board);
        EXPECT_EQ(BoxOf(*panel.Child("foot")), screen.foot);
    }
}

TEST_F(LayoutTest, GrowingColumnKeepsItsFirstRowInPlace)
{
    SceneObject& panel = Build(R"({ "name": "panel", "stretch": true, "children": [
        { "name": "list", "anchor": "top", "pivot": "top", "at": [0, -50], "size": [400, 0], "fit": "height", "column": 10, "children": [
            { "name": "head", "size": [400, 60] }, { "name": "more", "active": false, "size": [400, 200] } ] } ] })");
    const SceneObject& head = *panel.Child("list/head");
    const std::array<int, 4> place{160, 50, 400, 60};
    EXPECT_EQ(BoxOf(head), place);
    panel.Child("list/more")->SetActive(true);
    EXPECT_EQ(BoxOf(head), place);
}

TEST_F(LayoutTest, LocalAndAnchoredPositionsStayInSync)
{
    SceneObject& panel = Build(
        R"({ "name": "panel", "size": [400, 400], "children": [ { "name": "child", "anchor": "top left", "at": [50, -50], "size": 20 } ] })");
    SceneObject& child = *panel.Child("child");
    const Ref<RectTransform> rect = child.Find<RectTransform>(), outer = panel.Find<RectTransform>();
    EXPECT_EQ(rect->place(), Vec2(50, -50));
    EXPECT_EQ(Vec2(child.localPosition()), Vec2(-150, 150));
    child.SetLocalPosition({-140, 150, 0});
    EXPECT_EQ(rect->place(), Vec2(60, -50));
    outer->SetSize({600, 400});
    EXPECT_EQ(rect->place(), Vec2(60, -50));
    EXPECT_EQ(Vec2(child.localPosition()), Vec2(-240, 150));

    SceneObject& other = Build(R"({ "name": "other", "size": [100, 100], "at": [30, 0] })");
    const Vec3 before = child.position();
    child.SetParent(other, Keep::World);
    rect->place();
    EXPECT_NEAR(glm::distance(child.position(), before), 0, 1e-4f);
    const Vec2 place = rect->place();
    child.SetParent(panel, Keep::Local);
    EXPECT_NEAR(glm::distance(rect->place(), place), 0, 1e-3f) << "the offset from the anchor should stay the same";
}

TEST_F(LayoutTest, RowsCloseGapsImmediately)
{
    SceneObject& row = Build(
        R"({ "name": "row", "size": [500, 100], "row": 10, "padding": [20, 0, 0, 0], "toward": "left", "children": [
        { "name": "a", "size": [100, 50] }, { "name": "b", "size": [60, 50] }, { "name": "c", "grow": 1, "size": [0, 50] },
        { "name": "mark", "loose": true, "size": 10 } ] })");
    const auto left = [&row](const char* name) {
        const Ref<RectTransform> rect = row.Child(name)->Find<RectTransform>();
        return rect->rect().min.x + rect->object().localPosition().x + 250;
    };
    EXPECT_EQ(left("b"), 130);
    EXPECT_EQ(row.Child("c")->Find<RectTransform>()->size(), Vec2(300, 50));
    row.Child("a")->SetActive(false);
    EXPECT_EQ(left("b"), 20);
    EXPECT_EQ(row.Child("c")->Find<RectTransform>()->size(), Vec2(410, 50));
    EXPECT_EQ(left("mark"), 245);
}

TEST_F(LayoutTest, LastGridRowFollowsTheAlignment)
{
    SceneObject& grid = Build(R"({ "name": "grid", "anchor": "top left", "box": [0, 0, 420, 300], "grid": 10,
        "components": [ { "class": "LayoutGroup", "columns": 3 } ], "children": [
        { "name": "1", "size": 100 }, { "name": "2", "size": 100 }, { "name": "3", "size": 100 },
        { "name": "4", "size": 100 }, { "name": "5", "size": 100 } ] })");
    const auto leftOfLastRow = [&grid](Alignment alignment) {
        grid.Find<LayoutGroup>()->alignment = alignment;
        Run(1);
        return std::pair(BoxOf(*grid.Child("4"))[0], BoxOf(*grid.Child("5"))[0]);
    };
    EXPECT_EQ(leftOfLastRow(Alignment::TopLeft), std::pair(0, 110));
    EXPECT_EQ(leftOfLastRow(Alignment::Top), std::pair(105, 215));
    EXPECT_EQ(leftOfLastRow(Alignment::TopRight), std::pair(210, 320));
}

TEST_F(LayoutTest, PooledRowIsLaidOutAgain)
{
    const auto leftOfText = [this] {
        const Spawned sign = Spawn(Assets::Load<Template>("ui/Sign"), canvas);
        Run(2);
        return BoxOf(*sign->Child("content/label"))[0] - BoxOf(*sign->Child("content/icon"))[0];
    };
    EXPECT_EQ(leftOfText(), 52);
    EXPECT_EQ(leftOfText(), 52);
}

TEST_F(LayoutTest, PooledTextShowsItsTemplateTextAgain)
{
    const auto letters = [this] {
        const Spawned sign = Spawn(Assets::Load<Template>("ui/Sign"), canvas);
        Text& label = *sign->Child("content/label")->Find<Text>();
        const std::size_t count = label.layout().letters().size();
        label.SetText("something longer than before");
        EXPECT_NE(label.layout().letters().size(), count);
        return count;
    };
    const std::size_t first = letters();
    EXPECT_EQ(letters(), first);
}

TEST_F(LayoutTest, TextWrapsAtWordsAndShrinksToFit)
{
    SceneObject& node = Build(
        R"({ "name": "text", "size": [200, 200], "text": "", "textSize": 30, "wrap": true, "toward": "top left" })");
    Text& text = *node.Find<Text>();
    struct Case {
        const char *text, *lines;
    };
    const Case cases[] = {
        {"one", "one|"},
        {"a line that is too long", "a line that is |too long|"},
        {"two\nlines", "two\n|lines|"},
        {"<b>bold</b> <color=good>5</color> <huh>", "bold 5 |<huh>|"},
        {"pay (coin) 20 (what)", "pay @20 |(what)|"},
        {"木材已经装满了，请先卖掉", "木材已经装满|了，请先卖掉|"},
        {"カゴがいっぱいです。", "カゴがいっぱ|いです。|"},
        {"바구니가 가득 찼습니다", "바구니가 가득 |찼습니다|"},
        {"all for just ￥60", "all for just |￥60|"},
        {"a bigger line so", "a bigger |line so|"}, // the last line mustn't be a single word
        {"他们都已经都满！", "他们都已经|都满！|"},
        {"木材满了！请先卖掉。", "木材满了！|请先卖掉。|"}, // keeps a clause's first word with the rest
        {"", "|"},
    };
    for (const Case& one : cases) {
        text.SetText(one.text);
        std::string lines;
        for (const TextLine& line : text.layout().lines()) {
            for (int i = line.first; i < line.first + line.count; ++i) {
                const TextLetter& letter = text.layout().letters()[std::size_t(i)];
                lines += letter.icon ? "@" : ToUtf8(std::u32string(1, letter.code));
                EXPECT_TRUE(letter.icon || letter.code == '\n' || (letter.font && letter.glyph))
                    << "no font has the last letter of " << lines;
            }
            EXPECT_LE(line.width, 200.01f) << one.text;
            lines += "|";
        }
        EXPECT_EQ(lines, one.lines);
    }
    text.wraps = false;
    text.smallest = 10;
    text.SetText("a line that has to shrink until it fits");
    EXPECT_LE(text.layout().size().x, 200.5f);
    EXPECT_GT(text.preferredWidth(), 400);
    text.SetText("a line that has to <size=30>shrink until it fits</size>");
    EXPECT_LE(text.layout().size().x, 200.5f) << "text in <size> tags should shrink as well";
}

TEST_F(LayoutTest, CopyKeepsThePositionOfItsOriginal)
{
    SceneObject& panel = Build(
        R"({ "name": "panel", "size": [400, 400], "children": [ { "name": "item", "anchor": "bottom left", "box": [10, 20, 50, 50], "image": "ui_btn" } ] })");
    const Ref<SceneObject> item = panel.Child("item");
    item->Find<RectTransform>()->place();
    const SceneObject& copy = Instantiate(item, panel);
    EXPECT_EQ(BoxOf(copy), BoxOf(*item));
    const Ref<SceneObject> elsewhere = Build(R"({ "name": "wide", "size": [700, 400] })");
    const SceneObject& far = Instantiate(item, elsewhere);
    EXPECT_EQ(far.Find<RectTransform>()->place(), item->Find<RectTransform>()->place());
}
} // namespace engine
