#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"
#include "engine/ui/PointerHandler.h"
#include "framework/Engine.h"
#include "framework/extras/ui/MeshEffect.h"

// Animations of UI elements, for use in templates.
namespace game {
struct BubbleAnim {
    static engine::Tween PlayPopAction(Ref<SceneObject> target, float seconds);
    // Wobbles like jelly, less and less, for `halfSwings` half swings.
    static engine::Tween PlayBubbleAction(Ref<SceneObject> target, float seconds, float halfSwings, int loops);
    static engine::Tween PlayBubbleAction2(Ref<SceneObject> target, float seconds, float delay, int loops);
    // Allows one tween per target and name: the previous one stops, or jumps to its end.
    static void playTweenToTarget(Ref<SceneObject> target, engine::Tween tween, std::string_view name,
                                  bool completes = false);
    static engine::Tween PlayBreathEffect(Ref<SceneObject> target, float seconds, int loops);
};

// Stars that twinkle, each at its own pace.
class StarAnim : public Component {
    COMPONENT(StarAnim, Component, m_Stars, m_IsAutoPlay)
public:
    void ShowOnce();
    void ShowLoop(); // all flash together, repeatedly
protected:
    void OnCreate() override;
    void OnFrame(float seconds) override;
private:
    Routine Flash();
    void EndTwinkling();

    std::vector<Ref<engine::Image>> m_Stars; // empty: all images below it
    bool m_IsAutoPlay = true;
    std::vector<engine::Tween> m_twinkling; // one per star
};

// Swings when it is tapped, and comes to rest.
class CircleRotateAnim : public Component, public engine::PointerHandler {
    COMPONENT(CircleRotateAnim, Component, m_MaxOffsetAngle, m_DecalFactor, m_RotateSpeed, m_RandomDecalFactor,
              m_Target)
public:
    Run<> OnFinish;

    void StartAction();
    void OnPointerDown() override { StartAction(); }
protected:
    void OnFrame(float seconds) override;
private:
    float m_MaxOffsetAngle = 45;      // degrees to each side at first
    float m_DecalFactor = 10;         // how many fewer degrees each second
    float m_RotateSpeed = 10;         // phase speed of the swing, in degrees a second
    bool m_RandomDecalFactor = false; // varies each swing a little
    float m_CurrentMaxOffsetAngle = 0, m_CurrentDecalFactor = 0;
    Maybe<SceneObject> m_Target;
    float m_AnimDuration = -1; // seconds since the tap; -1: at rest
};

// Drifts across a part of its parent, and then starts again from either side at another height.
class CloudAnim : public Component {
    COMPONENT(CloudAnim, Component, m_min, m_max, m_SpeedX, m_R)
protected:
    void OnCreate() override;
    void OnFrame(float seconds) override;
private:
    void ChoosePath();

    Vec2 m_min{-400, -100}, m_max{400, 100};
    float m_SpeedX = 10; // maximum in units a second; never below 30
    float m_R = 5;       // height of its waves
    float m_originY = 0, m_BaseY = 0, m_CurrentSpeed = 0;
};

// Two pages, one of them visible. FlipPage turns them over like a card.
class FlipAnim : public Component {
    COMPONENT(FlipAnim, Component, m_FrontPage, m_BackPage)
public:
    void FlipPage(engine::Ease ease = engine::Ease::OutQuad, float seconds = 0.3f);
private:
    Ref<SceneObject> m_FrontPage, m_BackPage;
};

// An image with the material "Wipe", which closes towards the middle of the screen and opens from there.
class SwitchAnimShaderEffect : public Component {
    COMPONENT(SwitchAnimShaderEffect, Component, m_Image, m_FadeInDuration, m_FadeOutDuration)
public:
    void FadeIn(Run<> finished);  // closes
    void FadeOut(Run<> finished); // opens
protected:
    void OnCreate() override;
private:
    void Move(float from, float to, float seconds, engine::Ease ease, Run<> finished);

    Maybe<engine::Graphic> m_Image;
    float m_FadeInDuration = 1, m_FadeOutDuration = 1;
};

// Fades an element by its position in a row: later ones are more opaque.
class AlphaGradient : public Component {
    COMPONENT(AlphaGradient, Component, m_MaxStep)
protected:
    void OnFrame(float) override;
private:
    float m_MaxStep = 0.2f;
};

// Hides particles below it that are outside its rectangle, as in a scrolling list.
class EffectMask : public Component {
    COMPONENT(EffectMask, Component)
protected:
    void OnFrame(float) override;
};

// The same, but it also clips images and texts at its edge.
class MyMask : public engine::Mask {
    COMPONENT(MyMask, engine::Mask)
protected:
    void OnFrame(float) override;
};

// Moves an image's corners to four given positions: lower left, lower right, upper right, upper left.
class UIMeshModify : public MeshEffect {
    COMPONENT(UIMeshModify, MeshEffect, m_BindPos)
public:
    void ModifyMesh(engine::FlatMesh& mesh) const override;
private:
    std::vector<Vec2> m_BindPos;
};

// Makes the letters of a text jump, one after another.
class TextJump : public MeshEffect {
    COMPONENT(TextJump, MeshEffect, m_Height)
public:
    void DOTextJump(); // once
    void ModifyMesh(engine::FlatMesh& mesh) const override;
protected:
    void OnFrame(float) override;
private:
    Vec2 m_Height{8, 16};         // minimum and maximum, in units
    std::vector<float> m_heights; // per letter; empty: no jump
    double m_begin = 0;
};

// Shows random sprites from its list, for three seconds by default.
class UITweenSprite : public Component {
    COMPONENT(UITweenSprite, Component, m_LstSprite, m_Duration)
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    Routine Flicker();

    std::vector<Asset<engine::Sprite>> m_LstSprite;
    float m_Duration = 0.1f; // seconds each
    Asset<engine::Sprite> m_SpriteOriginal;
};
} // namespace game
