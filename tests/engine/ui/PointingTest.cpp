#include "tests/engine/ui/UiTestScreen.h"

#include "engine/ui/AnimatedElement.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace engine {
namespace {
using testing::ElementsAre;

class PointingTest : public UiTestScreen {
protected:
    // Builds two buttons and records their clicks.
    SceneObject& BuildShop()
    {
        SceneObject& panel = Build(R"({ "name": "panel", "stretch": true, "canvas": 20, "children": [
            { "name": "buy", "use": "ui/PriceButton", "at": [0, 300] }, { "name": "other", "use": "ui/Button", "at": [0, 100] } ] })");
        Count(panel.Child("buy"));
        Count(panel.Child("other"));
        return panel;
    }
    void Count(const Ref<SceneObject>& widget)
    {
        widget->Find<Button>()->onClick.Add(
            Callback<>::Always([this, name = widget->name()] { clicks.push_back(name); }));
    }
    std::vector<std::string> Clicks() { return std::exchange(clicks, {}); }

    std::vector<std::string> clicks;
};
} // namespace

TEST_F(PointingTest, ButtonNeedsPressAndReleaseOnIt)
{
    SceneObject& panel = BuildShop();
    const Ref<SceneObject> buy = panel.Child("buy"), other = panel.Child("other");
    Tap(*buy);
    EXPECT_THAT(Clicks(), ElementsAre("buy"));
    Press(ScreenOf(*buy));
    Move(ScreenOf(*other));
    Lift();
    EXPECT_THAT(Clicks(), ElementsAre()) << "released on another button";
    Press(ScreenOf(*buy));
    Pointer::Cancel();
    Run(2);
    EXPECT_THAT(Clicks(), ElementsAre()) << "the touch was cancelled";
    buy->Find<Button>()->SetInteractable(false);
    Tap(*buy);
    EXPECT_THAT(Clicks(), ElementsAre());
    buy->Find<Button>()->SetInteractable(true);
    buy->Find<Button>()->SetEnabled(false);
    Tap(*buy);
    EXPECT_THAT(Clicks(), ElementsAre());
    buy->Find<Button>()->SetEnabled(true);
    panel.SetLayer("HiddenUI", true);
    Tap(*buy);
    EXPECT_THAT(Clicks(), ElementsAre("buy")) << "the layer must only hide a button, not disable it";
    panel.Find<HitTester>()->SetEnabled(false);
    Tap(*buy);
    EXPECT_THAT(Clicks(), ElementsAre());
    EXPECT_TRUE(panel.Find<HitTester>()->Hits(ScreenOf(*buy), buy))
        << "a disabled HitTester should still answer direct calls";
    EXPECT_FALSE(panel.Find<HitTester>()->Hits(ScreenOf(*other), buy));
}

TEST_F(PointingTest, SecondTapIgnoresButtonThatJustAppeared)
{
    SceneObject& panel = BuildShop();
    const Ref<SceneObject> buy = panel.Child("buy"), other = panel.Child("other");
    const Vec2 spot = ScreenOf(*buy);
    other->SetLocalPosition(buy->localPosition());
    other->SetActive(false);
    buy->Find<Button>()->onClick.Add(Callback<>::Always([buy, other] {
        buy->SetActive(false);
        other->SetActive(true);
    }));
    Tap(spot);
    Run(15);
    Tap(spot);
    EXPECT_THAT(Clicks(), ElementsAre("buy"));
    Run(30);
    Tap(spot);
    EXPECT_THAT(Clicks(), ElementsAre("other")) << "the button has been visible long enough";
}

TEST_F(PointingTest, SecondFingerTapsWhileFirstHolds)
{
    SceneObject& panel = BuildShop();
    Press(ScreenOf(*panel.Child("buy")));
    Pointer::Tap(ScreenOf(*panel.Child("other")));
    Pointer::Tap(ScreenOf(*panel.Child("buy"))); // ignored, since another finger holds this button
    Run(2);
    EXPECT_THAT(Clicks(), ElementsAre("other"));
    Lift();
    EXPECT_THAT(Clicks(), ElementsAre("buy"));
}

TEST_F(PointingTest, HighestCanvasIsHitFirstUnlessWidgetIsLifted)
{
    SceneObject& low = Build(
        R"({ "name": "low", "stretch": true, "canvas": 20, "children": [ { "name": "shop", "use": "ui/Button" } ] })");
    SceneObject& dimmer =
        Build(R"({ "name": "dimmer", "stretch": true, "canvas": 30, "image": "", "tint": "ink 62%" })");
    const Ref<SceneObject> shop = low.Child("shop");
    Count(shop);
    Tap(*shop);
    EXPECT_THAT(Clicks(), ElementsAre());
    {
        const engine::OrderOverride lift(shop, 31);
        Tap(*shop);
        EXPECT_THAT(Clicks(), ElementsAre("shop"));
    }
    Tap(*shop);
    EXPECT_THAT(Clicks(), ElementsAre());
    dimmer.Find<Canvas>()->SetEnabled(false);
    Tap(*shop);
    EXPECT_THAT(Clicks(), ElementsAre("shop")) << "a disabled canvas must not block taps";
    dimmer.Find<Canvas>()->SetEnabled(true);
    dimmer.Find<Canvas>()->SetOrder(10);
    Tap(*shop);
    EXPECT_THAT(Clicks(), ElementsAre("shop"));
}

TEST_F(PointingTest, TapPassesThroughTransparentPixels)
{
    SceneObject& panel = Build(R"({ "name": "panel", "stretch": true, "canvas": 20, "children": [
        { "name": "below", "use": "ui/Button", "size": [60, 60] },
        { "name": "ring", "size": [300, 300], "image": "ui_ring", "button": true, "components": [ { "class": "Image", "hitAlpha": 0.1 } ] } ] })");
    const Ref<SceneObject> below = panel.Child("below"), ring = panel.Child("ring");
    Count(below);
    Count(ring);
    Tap(*ring);
    EXPECT_THAT(Clicks(), ElementsAre("below"));
    Tap(ScreenOf(*ring, {0.06f, 0.5f}));
    EXPECT_THAT(Clicks(), ElementsAre("ring"));
    Tap(ScreenOf(*ring, {0.02f, 0.02f}));
    EXPECT_THAT(Clicks(), ElementsAre()) << "the corner is transparent";
}

TEST_F(PointingTest, DraggingListDoesntClickItsItems)
{
    SceneObject& list = Build(R"({ "name": "list", "size": [400, 300], "mask": true, "canvas": 20, "image": "",
        "components": [ { "class": "ScrollView" } ], "children": [
            { "name": "content", "anchor": "top", "pivot": "top", "size": [400, 1000], "column": 0, "children": [
                { "name": "first", "use": "ui/Button", "size": [400, 200] }, { "name": "second", "use": "ui/Button", "size": [400, 800] } ] } ] })");
    const Ref<ScrollView> scroll = list.Find<ScrollView>();
    const Ref<RectTransform> content = scroll->content;
    const Ref<SceneObject> first = content->object().Child("first"), second = content->object().Child("second");
    Count(first);
    Count(second);
    EXPECT_EQ(scroll->normalised().y, 1);
    Tap(*first);
    EXPECT_THAT(Clicks(), ElementsAre("first"));

    const Vec2 start = ScreenOf(*first);
    Press(start);
    Move(start + Vec2(0, 100));
    Move(start + Vec2(0, 150));
    EXPECT_NEAR(content->place().y, 150, 1) << "the content should follow the finger";
    Run(30);
    Lift();
    EXPECT_THAT(Clicks(), ElementsAre());
    EXPECT_NEAR(scroll->normalised().y, 1 - 150.0f / 700, 0.01f);
    Tap(ScreenOf(list) + Vec2(0, 250));
    EXPECT_THAT(Clicks(), ElementsAre()) << "must not hit what the mask hides";

    scroll->SetNormalised({0, 1});
    Pointer::Move(start);
    Pointer::Scroll({0, -2});
    Run(60);
    const float rolled = content->place().y;
    EXPECT_GT(rolled, 150) << "two notches of the wheel should scroll down";
    Pointer::Scroll({0, 20});
    Run(120);
    EXPECT_NEAR(content->place().y, 0, 0.5f) << "scrolling up should stop at the beginning";

    scroll->SetNormalised({0, 1});
    Press(start);
    for (int i = 1; i <= 10; ++i)
        Move(start - Vec2(0, 30.0f * float(i)));
    EXPECT_LT(content->place().y, -20) << "the content should follow the finger beyond its end";
    EXPECT_GT(content->place().y, -250) << "pulling beyond the end should get harder";
    Lift();
    Run(120);
    EXPECT_NEAR(content->place().y, 0, 0.5f);

    Press(start);
    Move(start - Vec2(0, 60));
    list.SetActive(false);
    Lift();
    list.SetActive(true);
    Run(120);
    EXPECT_NEAR(content->place().y, 0, 0.5f) << "hiding the list should end the drag";
}

TEST_F(PointingTest, StickGetsOnlyTouchesOutsideWidgets)
{
    SceneObject& hud = Build(R"({ "name": "hud", "stretch": true, "canvas": 20, "children": [
        { "name": "stick", "use": "ui/Joystick" }, { "name": "shop", "use": "ui/Button", "at": [0, 500] } ] })");
    const auto axis = [] { return StickInput::Named("Movement").axis; };
    const Vec2 ground{360, 300};
    Press(ScreenOf(*hud.Child("shop")));
    Move(ground);
    EXPECT_FALSE(StickInput::Named("Movement").isHeld);
    Lift();
    Press(ground);
    EXPECT_TRUE(StickInput::Named("Movement").isHeld);
    Move(ground + Vec2(39, 0));
    EXPECT_NEAR(axis().x, 0.5f, 0.01f);
    Move(ground + Vec2(0, 300));
    EXPECT_NEAR(axis().y, 1, 0.01f);
    {
        Object cutscene;
        StickInput::Lock(&cutscene);
        EXPECT_FALSE(StickInput::Named("Movement").isHeld);
    }
    EXPECT_TRUE(StickInput::Named("Movement").isHeld) << "the lock should end with its owner";
    Pointer::Cancel();
    Run(1);
    EXPECT_FALSE(StickInput::Named("Movement").isHeld);
    Keys::Press('d');
    Keys::Press(Keys::Up);
    Run(1);
    EXPECT_NEAR(axis().x, std::sqrt(0.5f), 0.01f);
    EXPECT_NEAR(axis().y, std::sqrt(0.5f), 0.01f);
    SceneObject& dialog = Build(R"({ "name": "dialog", "stretch": true, "canvas": 30, "image": "" })");
    Run(1);
    EXPECT_FALSE(StickInput::Named("Movement").isHeld) << "a dialog should release the stick";
    dialog.Destroy();
    Run(1);
    EXPECT_TRUE(StickInput::Named("Movement").isHeld);
    Keys::ReleaseAll();
    Run(1);
    EXPECT_FALSE(StickInput::Named("Movement").isHeld);

    const Ref<SceneObject> shop = hud.Child("shop");
    const Vec2 spot = ScreenOf(*shop);
    shop->Find<Button>()->onClick.Add(Callback<>::Always([shop] { shop->SetActive(false); }));
    Tap(spot);
    Press(spot);
    EXPECT_TRUE(StickInput::Named("Movement").isHeld) << "the stick should work as soon as the button is hidden";
    Lift();
}

TEST_F(PointingTest, OneToggleOfAGroupIsOn)
{
    SceneObject& tabs = Build(
        R"({ "name": "tabs", "stretch": true, "canvas": 20, "components": [ { "class": "ToggleGroup" } ], "children": [
        { "name": "a", "size": 90, "image": "ui_btn", "at": [-100, 0], "components": [ { "class": "Toggle", "isOn": true } ], "children": [ { "name": "mark", "size": 10 } ] },
        { "name": "b", "size": 90, "image": "ui_btn", "at": [100, 0], "components": [ { "class": "Toggle" } ], "children": [ { "name": "mark", "size": 10 } ] } ] })");
    const Ref<ToggleGroup> group = tabs.Find<ToggleGroup>();
    const Ref<SceneObject> a = tabs.Child("a"), b = tabs.Child("b");
    std::vector<bool> changes;
    a->Find<Toggle>()->onChange.Add(Callback<bool>::Always([&changes](bool isOn) { changes.push_back(isOn); }));
    Tap(*b);
    EXPECT_EQ(group->chosen(), b->Find<Toggle>());
    EXPECT_FALSE(a->Child("mark")->isActive());
    EXPECT_TRUE(b->Child("mark")->isActive());
    Tap(*b);
    EXPECT_TRUE(b->Find<Toggle>()->isOn()) << "the active toggle of a group can't be switched off";
    Tap(*a);
    EXPECT_THAT(changes, ElementsAre(false, true));
}

TEST_F(PointingTest, InputFieldAcceptsTextAfterTap)
{
    SceneObject& form = Build(R"({ "name": "form", "stretch": true, "canvas": 20, "image": "", "children": [
        { "name": "line", "size": [400, 60], "image": "ui_pill", "components": [ { "class": "InputField", "limit": 5 } ], "children": [
            { "name": "label", "stretch": true, "text": "" }, { "name": "hint", "stretch": true, "text": "Write" } ] } ] })");
    const Ref<SceneObject> line = form.Child("line");
    const Ref<InputField> field = line->Find<InputField>();
    const auto type = [](const char* text) { Keys::Type(text), Run(1); };
    type("no");
    EXPECT_EQ(field->text(), "") << "must not accept text before a tap";
    Tap(*line);
    EXPECT_FALSE(line->Child("hint")->isActive());
    Keys::Press('w');
    type("wörld!");
    EXPECT_EQ(field->text(), "wörld") << "the limit should count letters, not bytes";
    EXPECT_FALSE(StickInput::Named("Movement").isHeld) << "typing must not move the player";
    Keys::Release('w');
    Keys::Press(Keys::Backspace);
    Run(1);
    EXPECT_EQ(field->text(), "wörl");
    Tap(ScreenOf(form, {0.5f, 0.1f}));
    type("x");
    EXPECT_EQ(field->text(), "wörl") << "a tap elsewhere should end the input";
    field->SetText("<b>(");
    EXPECT_EQ(field->label->layout().letters().size(), 4u) << "must not interpret tags in the player's text";
}

TEST_F(PointingTest, WorldCanvasIsHitWhereItIsSeen)
{
    SceneObject& eye = SceneObject::Create("eye");
    eye.SetTag(Camera::MAIN);
    eye.Add<Camera>().nearest = 0.1f;
    eye.SetPosition({10, 12, -8});
    const std::unique_ptr<Template> file =
        ReadTemplate(R"({ "name": "sign", "canvas": 0, "scale": 0.01, "size": [200, 100],
        "children": [ { "name": "buy", "use": "ui/Button", "size": [200, 100] } ] })",
                     "sign");
    SceneObject& sign = Instantiate(file->original());
    sign.SetPosition({3, 1, 5});
    sign.SetAngles({30, 20, 0});
    eye.LookAt({2, 0, 4});
    Count(sign.Child("buy"));
    const auto screen = [&](Vec3 local) { return Vec2(eye.Find<Camera>()->ToScreen(sign.ToWorld(local))); };
    Tap(screen({90, -40, 0}));
    EXPECT_THAT(Clicks(), ElementsAre("buy"));
    Tap(screen({110, -40, 0}));
    EXPECT_THAT(Clicks(), ElementsAre());
}

TEST_F(PointingTest, HidingViewAlwaysEndsAndTakesNoTouches)
{
    SceneObject& view = Build(
        R"({ "name": "HirePanel", "stretch": true, "canvas": 20, "components": [ { "class": "AnimatedElement", "startsHidden": true } ],
        "children": [ { "name": "take", "use": "ui/Button" } ] })");
    const Ref<AnimatedElement> element = view.Find<AnimatedElement>();
    std::vector<std::string> recorded;
    const auto note = [&recorded](const char* what) {
        return Callback<>::Always([&recorded, what] { recorded.push_back(what); });
    };
    element->onShowFinish.Add(note("shown"));
    element->onHideStart.Add(note("leaves"));
    element->onHideFinish.Add(note("gone"));
    Count(view.Child("take"));
    SceneObject& below = Build(R"({ "name": "below", "canvas": 10, "use": "ui/Button" })");
    Count(below);
    Tap(below);
    EXPECT_THAT(Clicks(), ElementsAre("below")) << "a hidden view must not block taps";
    EXPECT_FALSE(element->isVisible());
    HideElements("HirePanel");
    EXPECT_THAT(recorded, ElementsAre()) << "hiding a hidden view must not call back";
    ShowElements("HirePanel");
    Run(40); // waits, since an earlier tap would be ignored
    Tap(*view.Child("take"));
    EXPECT_THAT(Clicks(), ElementsAre("take"));
    Clock::SetTimeScale(0);
    HideElements("HirePanel");
    HideElements("HirePanel");
    Tap(*view.Child("take"));
    EXPECT_THAT(Clicks(), ElementsAre());
    Run(20);
    EXPECT_THAT(recorded, ElementsAre("shown", "leaves", "gone"));
    element->hideSeconds = 0;
    ShowElements("HirePanel");
    HideElements("HirePanel");
    EXPECT_EQ(recorded.back(), "gone") << "should hide immediately without an animation";
}
} // namespace engine
