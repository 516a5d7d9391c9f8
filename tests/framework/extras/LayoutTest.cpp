#include "framework/extras/ui/LayoutHelpers.h"
#include "framework/extras/ui/PopupMenu.h"
#include "framework/extras/ui/ViewBehaviours.h"
#include "tests/framework/extras/ExtrasUiTest.h"

using testing::ElementsAre;

namespace game {
TEST_F(ExtrasUiTest, LayoutsSkipInactiveChildren)
{
    const auto build = [](const std::string& layout) {
        return Ref(Build(R"({ "name": "box", "size": 400, "components": [ )" + layout + R"( ], "children": [
            { "name": "a", "size": [10, 20] }, { "name": "none", "size": 50, "active": false }, { "name": "b", "size": [10, 40] },
            { "name": "c", "size": [10, 0] }, { "name": "d", "size": [10, 20] } ] })",
                         UIMgr::S().uiRoot().panelRoot()->object()));
    };
    const auto places = [](const Ref<SceneObject>& box) {
        std::vector<Vec2> all;
        for (const char* name : {"a", "b", "c", "d"})
            all.push_back(box->Child(name)->Find<engine::RectTransform>()->place());
        return all;
    };
    const auto grid =
        build(R"({ "class": "GrideLayout", "m_Row": 2, "m_Col": 3, "m_Spacing": 10, "m_CellSize": [100, 50] })");
    grid->Find<GrideLayout>()->BuildChild();
    EXPECT_THAT(places(grid), ElementsAre(Vec2(-110, -25), Vec2(0, -25), Vec2(110, -25), Vec2(-110, -85)));
    const auto column = build(R"({ "class": "VerticalLayout", "spacing": 10 })");
    column->Find<VerticalLayout>()->BuildChild();
    EXPECT_THAT(places(column), ElementsAre(Vec2(0, -10), Vec2(0, -50), Vec2(0, -70), Vec2(0, -90)));
}

TEST_F(ExtrasUiTest, BoxHeightFitsItsContent)
{
    SceneObject& box =
        Build(R"({ "name": "box", "size": [80, 5], "components": [ { "class": "ContentSizeFitter", "offset": 10 } ],
        "children": [ { "name": "a", "at": [0, 100], "size": [9, 40] }, { "name": "b", "at": [0, -30], "size": [9, 40] },
            { "name": "none", "active": false, "at": [0, 900], "size": 9 } ] })",
              Screen());
    box.Find<ContentSizeFitter>()->BuildRect();
    EXPECT_EQ(engine::RectTransform::Of(box)->size(), Vec2(80, 180));
}

TEST_F(ExtrasUiTest, ScrollSnapsToNearestPage)
{
    SceneObject& view = Build(
        R"({ "name": "pages", "size": [100, 100], "components": [ { "class": "ScrollView", "isHorizontal": true, "isVertical": false },
            { "class": "ScrollRectAutoAdjustPosition", "m_ScrollRect": ".", "m_Count": 5 } ],
        "children": [ { "name": "content", "anchor": "top left", "pivot": "top left", "size": [500, 100] } ] })",
        Screen());
    RunFrames();
    for (const auto& [wish, place] : {std::pair(0.49f, 0.5f), {1.7f, 1.0f}, {-1.0f, 0.0f}}) {
        view.Find<ScrollRectAutoAdjustPosition>()->Move2Target(wish);
        RunFrames(30);
        EXPECT_NEAR(view.Find<engine::ScrollView>()->normalised().x, place, 0.001f);
    }
}

TEST_F(ExtrasUiTest, PopupMenuReversesFromItsCurrentPosition)
{
    SceneObject& view =
        Build(R"({ "name": "menu", "size": 100, "components": [ { "class": "PopupMenu", "m_AnimSpeed": 600 } ],
        "children": [ { "name": "m_ContextRoot", "children": [
            { "name": "a", "size": [100, 45], "text": "", "components": [ { "class": "Button" } ] },
            { "name": "b", "size": [100, 45], "text": "", "components": [ { "class": "Button" } ] },
            { "name": "c", "size": [100, 45], "text": "", "components": [ { "class": "Button" } ] } ] },
          { "name": "m_ControllerButton", "size": 100, "image": "", "components": [ { "class": "Button" } ] } ] })",
              Screen());
    PopupMenu& menu = *view.Find<PopupMenu>();
    EXPECT_TRUE(menu.AddSubButton("near", {&view, [] { s_events.push_back("near"); }}));
    EXPECT_TRUE(menu.AddSubButton("far", {}));
    const auto height = [&view](const char* name) {
        const Ref<SceneObject> entry = view.Child(std::string("m_ContextRoot/") + name);
        return entry->isActive() ? entry->localPosition().y : -1;
    };
    Tap({360, 640});
    RunFrames(30);
    EXPECT_EQ(std::vector({height("a"), height("b"), height("c")}), std::vector({-1.0f, 95.0f, 50.0f}));
    menu.Pull();
    RunFrames(2);
    EXPECT_TRUE(height("b") > 50 && height("b") < 95) << "should be halfway";
    menu.Pop();
    RunFrames(30);
    EXPECT_EQ(height("b"), 95);
    Tap({360, 690});
    RunFrames(30);
    EXPECT_THAT(TakeEvents(), ElementsAre("near"));
    EXPECT_EQ(height("c"), -1);
    EXPECT_TRUE(menu.AddCustomSubButton({}));
    EXPECT_FALSE(menu.AddCustomSubButton({}));
}

TEST_F(ExtrasUiTest, MenuShowsAllEntriesOfItsTemplate)
{
    SceneObject& view =
        Build(R"({ "name": "menu", "size": 100, "components": [ { "class": "CustomPopopMeau", "m_AnimSpeed": 600 } ],
        "children": [ { "name": "m_ContextRoot", "children": [
            { "name": "a", "size": [100, 45] }, { "name": "b", "size": [100, 45] } ] },
          { "name": "m_ControllerButton", "size": 100, "image": "", "components": [ { "class": "Button" } ] } ] })",
              Screen());
    Tap({360, 640});
    RunFrames(30);
    EXPECT_EQ(view.Child("m_ContextRoot/b")->localPosition().y, 49);
    EXPECT_EQ(view.Child("m_ContextRoot/a")->localPosition().y, 94);
}

TEST_F(ExtrasUiTest, HeldButtonRepeatsFasterAndFaster)
{
    SceneObject& button = Build(
        R"({ "name": "plus", "size": 100, "image": "", "components": [ { "class": "Button" }, { "class": "ButtonClickStay" } ] })",
        Screen());
    int count = 0;
    button.Find<ButtonClickStay>()->clickAction = {&button, [&count] { ++count; }};
    engine::Pointer::Press({360, 640});
    for (const auto& [frames, expected] : {std::pair(30, 1), {20, 2}, {30, 3}, {30, 8}}) {
        RunFrames(frames);
        EXPECT_NEAR(count, expected, 1) << frames;
    }
    const int before = count;
    engine::Pointer::Release({360, 640});
    RunFrames(60);
    EXPECT_LE(count, before + 1);
}

TEST_F(ExtrasUiTest, AutoDisableRunsOnlyWhileEnabled)
{
    SceneObject& object =
        Build(R"({ "name": "object", "components": [ { "class": "AutoDisableBehaviour", "m_DelayTime": 0.2 } ] })");
    RunFrames(6);
    object.Find<AutoDisableBehaviour>()->SetEnabled(false);
    RunFrames(20);
    EXPECT_TRUE(object.isActive());
    object.Find<AutoDisableBehaviour>()->SetEnabled(true);
    RunFrames(20);
    EXPECT_FALSE(object.isActive());
}
} // namespace game
