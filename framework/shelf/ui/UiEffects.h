#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Pointing.h"
#include "framework/Engine.h"
#include "framework/shelf/ui/MeshEffect.h"

// Movements that templates give to their pictures.
namespace game {
struct BubbleAnim {
    static engine::Tween PlayPopAction(Ref<SceneObject> target, float seconds);
    // Wobbles like jelly, less and less: so many half swings.
    static engine::Tween PlayBubbleAction(Ref<SceneObject> target, float seconds, float halfSwings, int loops);
    static engine::Tween PlayBubbleAction2(Ref<SceneObject> target, float seconds, float delay, int loops);
    // One movement for each thing and name: the one before it stops, or jumps to its end.
    static void playTweenToTarget(Ref<SceneObject> target, engine::Tween tween, std::string_view name,
                                  bool completes = false);
    static engine::Tween PlayBreathEffect(Ref<SceneObject> target, float seconds, int loops);
};

// Stars that twinkle, each at its own pace.
class StarAnim : public Component {
    COMPONENT(StarAnim, Component, m_Stars, m_IsAutoPlay)
public:
    void ShowOnce();
    void ShowLoop(); // all flash together, again and again
protected:
    void OnCreate() override;
    void OnFrame(float seconds) override;
private:
    Routine Flash();
    void EndTwinkling();

    std::vector<Ref<engine::Image>> m_Stars; // none: all pictures below it
    bool m_IsAutoPlay = true;
    std::vector<engine::Tween> m_twinkling; // one for each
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
    float m_MaxOffsetAngle = 45;      // degrees to each side …
    float m_DecalFactor = 10;         // … and how many fewer after each second
    float m_RotateSpeed = 10;         // degrees a second, of the wave that it swings by
    bool m_RandomDecalFactor = false; // each swing a little wider or shorter
    float m_CurrentMaxOffsetAngle = 0, m_CurrentDecalFactor = 0;
    Maybe<SceneObject> m_Target;
    float m_AnimDuration = -1; // seconds since the tap; -1: at rest
};

// Drifts through a part of its parent and comes back from either side, at another height.
class CloudAnim : public Component {
    COMPONENT(CloudAnim, Component, m_min, m_max, m_SpeedX, m_R)
protected:
    void OnCreate() override;
    void OnFrame(float seconds) override;
private:
    void ChoosePath();

    Vec2 m_min{-400, -100}, m_max{400, 100};
    float m_SpeedX = 10; // units a second at most, but never below 30
    float m_R = 5;       // how far it floats up and down
    float m_originY = 0, m_BaseY = 0, m_CurrentSpeed = 0;
};

// Two pages, of which one is seen: they turn like a card.
class FlipAnim : public Component {
    COMPONENT(FlipAnim, Component, m_FrontPage, m_BackPage)
public:
    void FlipPage(engine::Ease ease = engine::Ease::OutQuad, float seconds = 0.3f);
private:
    Ref<SceneObject> m_FrontPage, m_BackPage;
};

// A picture with the material "Wipe", which closes to the middle of the screen and opens from there.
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

// In a row of pictures the later ones are clearer.
class AlphaGradient : public Component {
    COMPONENT(AlphaGradient, Component, m_MaxStep)
protected:
    void OnFrame(float) override;
private:
    float m_MaxStep = 0.2f;
};

// Hides those particles below it that leave its rectangle, as in a list that scrolls.
class EffectMask : public Component {
    COMPONENT(EffectMask, Component)
protected:
    void OnFrame(float) override;
};

// The same for all that lies below it: pictures and texts are cut off at its edge, too.
class MyMask : public engine::Mask {
    COMPONENT(MyMask, engine::Mask)
protected:
    void OnFrame(float) override;
};

// Pulls a picture's corners to four places of its own: lower left, lower right, upper right, upper left.
class UIMeshModify : public MeshEffect {
    COMPONENT(UIMeshModify, MeshEffect, m_BindPos)
public:
    void ModifyMesh(engine::FlatMesh& mesh) const override;
private:
    std::vector<Vec2> m_BindPos;
};

// Lets the letters of a text jump, one after the other.
class TextJump : public MeshEffect {
    COMPONENT(TextJump, MeshEffect, m_Height)
public:
    void DOTextJump(); // once
    void ModifyMesh(engine::FlatMesh& mesh) const override;
protected:
    void OnFrame(float) override;
private:
    Vec2 m_Height{8, 16};         // the least and the most, in units
    std::vector<float> m_heights; // of each letter; none: they rest
    double m_begin = 0;
};

// Shows one of its sprites after another, by chance, for three seconds.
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
