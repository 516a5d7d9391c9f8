#include "engine/render/ParticleEffect.h"
#include "engine/ui/Text.h"
#include "framework/extras/ui/LineMesh.h"
#include "framework/extras/ui/ParticalCtrl.h"
#include "framework/extras/ui/TweenHelper.h"
#include "framework/extras/ui/UiEffects.h"
#include "tests/framework/extras/ExtrasUiTest.h"

using testing::ElementsAre, testing::IsEmpty;

namespace game {
namespace {
class CountingText : public engine::Text {
    COMPONENT(CountingText, engine::Text)
public:
    static inline int s_redraws = 0;
    void Redraw() override { ++s_redraws; }
};
} // namespace

TEST_F(ExtrasUiTest, AnimationsReturnToTheRestPose)
{
    SceneObject& object =
        Build(R"({ "name": "object", "size": 100, "image": "", "components": [ { "class": "CircleRotateAnim" } ] })",
              Screen());
    object.SetLocalScale(2);
    engine::Tween (*const animations[])(Ref<SceneObject>) = {
        [](Ref<SceneObject> it) { return BubbleAnim::PlayPopAction(it, 0.3f); },
        [](Ref<SceneObject> it) { return BubbleAnim::PlayBubbleAction(it, 0.3f, 4, 1); },
        [](Ref<SceneObject> it) { return BubbleAnim::PlayBubbleAction2(it, 0.1f, 0.1f, 1); }};
    for (const auto& play : animations) {
        play(object);
        RunFrames(10);
        EXPECT_NE(object.localScale(), Vec3(2));
        RunFrames(30);
        EXPECT_NEAR(glm::distance(object.localScale(), Vec3(2)), 0, 1e-4f);
    }
    object.Find<CircleRotateAnim>()->OnFinish = {&object, [] { s_events.push_back("finished"); }};
    object.Find<CircleRotateAnim>()->StartAction();
    RunFrames(60);
    EXPECT_NE(object.localRotation(), engine::NO_ROTATION);
    RunFrames(240);
    EXPECT_EQ(object.localRotation(), engine::NO_ROTATION);
    EXPECT_THAT(TakeEvents(), ElementsAre("finished"));
}

TEST_F(ExtrasUiTest, NamedTweenReplacesPreviousOneOfThatName)
{
    SceneObject& object = Build(R"({ "name": "object" })", Screen());
    const auto move = [&object](float x, const char* name, bool completes = false) {
        BubbleAnim::playTweenToTarget(object, MoveLocalTo(object, engine::Axis::X, x, 1).With(engine::Ease::Linear),
                                      name, completes);
    };
    move(10, "move");
    BubbleAnim::playTweenToTarget(object, engine::ScaleTo(object, 3, 0.1f), "size");
    RunFrames(30);
    EXPECT_NEAR(object.localPosition().x, 5, 0.5f);
    EXPECT_EQ(object.localScale(), Vec3(3)) << "must not replace a tween with another name";
    BubbleAnim::playTweenToTarget(object, {}, "move");
    RunFrames(30);
    EXPECT_NEAR(object.localPosition().x, 5, 0.5f);
    move(20, "move");
    BubbleAnim::playTweenToTarget(object, {}, "move", true);
    EXPECT_EQ(object.localPosition().x, 20);
}

TEST_F(ExtrasUiTest, TextAppearsLetterByLetter)
{
    SceneObject& label = Build(R"({ "name": "label", "size": 100, "text": "before" })", Screen());
    const Ref<engine::Text> text = label.Find<engine::Text>();
    EXPECT_FALSE(TweenHelper::DoText(text, "", 1));
    EXPECT_EQ(text->text(), "before");
    TweenHelper::DoText(text, "Grüße!", 0.1f);
    RunFrames(20);
    EXPECT_EQ(text->text(), "Grü");
    RunFrames(20);
    EXPECT_EQ(text->text(), "Grüße!");
}

TEST_F(ExtrasUiTest, MoveWaitsForItsDelayAndOvershoots)
{
    SceneObject& object = Build(R"({ "name": "object", "components": [ { "class": "PositionTweenBehaviour",
        "m_StartPos": [1, 0, 0], "m_EndPosition": [2, 0, 0], "m_DelayTime": 2, "m_V0": 3, "m_V1": 0.5 } ] })");
    object.Find<PositionTweenBehaviour>()->StartAnim(0.5f);
    RunFrames(25);
    EXPECT_EQ(object.localPosition().x, 1) << "should wait for the delay";
    float furthest = 0;
    for (int i = 0; i < 50; ++i) {
        RunFrames();
        furthest = std::max(furthest, object.localPosition().x);
    }
    EXPECT_GT(furthest, 3) << "should overshoot the end position";
    EXPECT_EQ(object.localPosition().x, 2);
}

TEST_F(ExtrasUiTest, StarsTwinkleAgainInCachedPanel)
{
    UIMgr::S().OpenPanel(Screens::Shop);
    RunFrames(2);
    const Ref<engine::Image> star =
        Build(R"({ "name": "star", "size": 9, "image": "", "components": [ { "class": "StarAnim" } ] })",
              Find(Screens::Shop)->object())
            .Find<engine::Image>();
    for (int opening = 1; opening <= 3; ++opening) {
        float least = 1, most = 0;
        for (int i = 0; i < 600; ++i) {
            RunFrames();
            least = std::min(least, star->color().a);
            most = std::max(most, star->color().a);
        }
        EXPECT_GT(most - least, 0.9f) << "opening " << opening;
        UIMgr::S().ClosePanelAsUIID(Screens::Shop);
        RunFrames(2);
        UIMgr::S().OpenPanel(Screens::Shop);
        RunFrames(2);
    }
}

TEST_F(ExtrasUiTest, LettersJumpInTurnAndReturn)
{
    SceneObject& title = Build(R"({ "name": "title", "size": [400, 80], "text": "abc", "textEdge": "#000000",
        "components": [ { "class": "TextJump" } ] })",
                               Screen());
    TextJump& jump = *title.Find<TextJump>();
    const auto risen = [&jump] { // names the raised letters, whose outlines must have moved along
        engine::FlatMesh mesh;
        mesh.quads.resize(6);
        jump.ModifyMesh(mesh);
        std::string letters;
        for (std::size_t i = 0; i < 3; ++i) {
            EXPECT_EQ(mesh.quads[i].corners, mesh.quads[i + 3].corners);
            letters += mesh.quads[i].corners[0].y > 1 ? "abc"[i] : '-';
        }
        return letters;
    };
    RunFrames();
    jump.DOTextJump();
    for (const auto& [frames, expected] : {std::pair(5, "a--"), {22, "-bc"}, {30, "---"}}) {
        RunFrames(frames);
        EXPECT_EQ(risen(), expected);
    }
}

TEST_F(ExtrasUiTest, TogglingStrikethroughRedrawsTheText)
{
    engine::Classes<Component>::Add<CountingText>();
    SceneObject& price = SceneObject::Create("price");
    price.Add<CountingText>();
    LineMesh& line = price.Add<LineMesh>();
    for (const bool isOn : {false, true}) {
        CountingText::s_redraws = 0;
        line.SetEnabled(isOn);
        EXPECT_EQ(CountingText::s_redraws, 1);
    }
}

TEST_F(ExtrasUiTest, ParticlesStayWithinTheirMask)
{
    for (const char* const mask : {"EffectMask", "MyMask"}) {
        const std::string list =
            Format(R"({{ "name": "list", "size": [200, 100], "components": [ {{ "class": "{0}" }} ],
            "children": [ {{ "name": "sparks", "components": [ {{ "class": "ParticleEffect" }} ] }} ] }})",
                   mask);
        SceneObject& view = Build(list, Screen());
        RunFrames();
        const Ref<engine::ParticleEffect> sparks = view.FindBelow<engine::ParticleEffect>();
        for (const auto& [place, isSeen] :
             {std::pair(Vec3(90, 40, 0), true), {{110, 0, 0}, false}, {{0, -60, 0}, false}})
            EXPECT_EQ(sparks->isSeen(view.ToWorld(place)), isSeen) << mask;
    }
}

TEST_F(ExtrasUiTest, ParticlesPlayForGivenTime)
{
    SceneObject& fire =
        Build(R"({ "name": "fire", "components": [ { "class": "ParticalCtrl", "m_PlayOnAwake": false } ] })");
    fire.Find<ParticalCtrl>()->Play(0.2f, {&fire, [] { s_events.push_back("finished"); }});
    RunFrames(6);
    EXPECT_THAT(TakeEvents(), IsEmpty());
    RunFrames(10);
    EXPECT_THAT(TakeEvents(), ElementsAre("finished"));
}
} // namespace game
