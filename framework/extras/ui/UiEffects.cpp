#include "framework/extras/ui/UiEffects.h"

#include <cmath>
#include <numbers>
#include <string>
#include <tuple>

#include "engine/base/Random.h"
#include "engine/render/ParticleEffect.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiTweens.h"

namespace game {
using engine::Ease, engine::Random, engine::Sequence, engine::Tween;

Tween BubbleAnim::PlayPopAction(Ref<SceneObject> target, float seconds)
{
    const Vec3 rest = target->localScale();
    return Sequence({ScaleTo(target, rest * 1.2f, 0.6f * seconds), ScaleTo(target, rest, 0.4f * seconds)});
}

Tween BubbleAnim::PlayBubbleAction(Ref<SceneObject> target, float seconds, float halfSwings, int loops)
{
    constexpr float STRENGTH = 0.1f;
    const Vec3 rest = target->localScale();
    const auto pose = [target, rest, halfSwings](float share) {
        const float swing = std::sin(share * halfSwings * std::numbers::pi_v<float>) * STRENGTH * (1 - share);
        target->SetLocalScale(rest + Vec3(swing, -swing, 0));
    };
    return Animate(*target, 0, 1, seconds, pose).With(Ease::Linear).Repeat(loops);
}

Tween BubbleAnim::PlayBubbleAction2(Ref<SceneObject> target, float seconds, float delay, int loops)
{
    const Vec3 rest = target->localScale();
    return Sequence({ScaleTo(target, rest * 1.1f, seconds).With(Ease::OutElastic).After(delay),
                     ScaleTo(target, rest, seconds).With(Ease::OutElastic)})
        .Repeat(loops);
}

Tween BubbleAnim::PlayBreathEffect(Ref<SceneObject> target, float seconds, int loops)
{
    const Vec3 rest = target->localScale();
    target->SetLocalScale(rest * 0.9f);
    return Sequence({ScaleTo(target, rest * 1.1f, seconds).With(Ease::InOutSine),
                     ScaleTo(target, rest * 0.9f, seconds).With(Ease::InOutSine).After(0.2f * seconds)})
        .Repeat(loops);
}

void BubbleAnim::playTweenToTarget(Ref<SceneObject> target, Tween tween, std::string_view name, bool completes)
{
    static auto& all = *new std::vector<std::tuple<Ref<SceneObject>, std::string, Tween>>;
    std::erase_if(all, [](const auto& entry) { return !std::get<Tween>(entry); });
    for (auto& [known, itsName, before] : std::vector(all))
        if (known == target && itsName == name)
            completes ? before.Finish() : before.Kill();
    all.emplace_back(target, name, tween);
}

void StarAnim::OnCreate()
{
    if (m_Stars.empty())
        m_Stars = object().FindAllBelow<engine::Image>();
    m_twinkling.resize(m_Stars.size());
}

// Checks every frame, because a cached panel ends all tweens when it closes but stays enabled.
void StarAnim::OnFrame(float)
{
    for (std::size_t i = 0; i < m_Stars.size() && m_IsAutoPlay; ++i)
        if (!m_twinkling[i]) {
            const float fadeOut = Random::Range(1.0f, 2.0f), fadeIn = Random::Range(0.5f, 2.0f);
            m_twinkling[i] = Sequence({FadeTo(m_Stars[i], 0, fadeOut), FadeTo(m_Stars[i], 1, fadeIn)})
                                 .After(Random::Range(1.0f, 4.0f))
                                 .Repeat(-1);
        }
}

void StarAnim::EndTwinkling()
{
    m_IsAutoPlay = false;
    for (Tween& tween : m_twinkling)
        tween.Kill();
}

void StarAnim::ShowOnce()
{
    EndTwinkling();
    for (const Ref<engine::Image>& star : m_Stars) {
        KillTweens(star);
        const float fadeIn = Random::Range(0.2f, 0.5f), fadeOut = Random::Range(0.5f, 1.0f);
        Sequence({FadeTo(star, 1, fadeIn).After(1), FadeTo(star, 0, fadeOut)});
    }
}

void StarAnim::ShowLoop()
{
    EndTwinkling();
    engine::StopRoutines(this);
    Flash();
}

Routine StarAnim::Flash()
{
    for (;;) {
        for (const Ref<engine::Image>& star : m_Stars) {
            KillTweens(star);
            const float fadeIn = Random::Range(0.2f, 0.3f), fadeOut = Random::Range(0.5f, 0.6f);
            Sequence({FadeTo(star, 1, fadeIn).After(0.8f), FadeTo(star, 0, fadeOut)});
        }
        co_await engine::Seconds(1.8f);
    }
}

void CircleRotateAnim::StartAction()
{
    m_AnimDuration = 0;
    m_CurrentMaxOffsetAngle = m_MaxOffsetAngle;
    m_CurrentDecalFactor = m_DecalFactor;
    if (!m_RandomDecalFactor)
        return;
    m_CurrentMaxOffsetAngle = std::max(5.0f, m_MaxOffsetAngle + Random::Range(-10.0f, 10.0f));
    m_CurrentDecalFactor = std::max(2.0f, m_DecalFactor + Random::Range(-5.0f, 5.0f));
}

void CircleRotateAnim::OnFrame(float seconds)
{
    if (m_AnimDuration < 0)
        return;
    m_AnimDuration += seconds;
    const float width = m_CurrentMaxOffsetAngle - m_CurrentDecalFactor * m_AnimDuration;
    const float angle = width > 0 ? width * std::sin(glm::radians(m_RotateSpeed * m_AnimDuration)) : 0;
    (m_Target ? *m_Target : object()).SetLocalAngles({0, 0, angle});
    if (width > 0)
        return;
    m_AnimDuration = -1;
    OnFinish();
}

void CloudAnim::OnCreate()
{
    const Vec3 position = object().localPosition();
    m_originY = position.y;
    ChoosePath();
    object().SetLocalPosition(position); // starts where it was placed
}

void CloudAnim::ChoosePath()
{
    constexpr float SLOWEST = 30, MINIMUM = 15;
    const float speed = std::trunc(Random::Range(SLOWEST, std::max(SLOWEST, m_SpeedX)));
    m_BaseY = m_originY + float(Random::Range(10, 100));
    m_R = Random::Range(MINIMUM, std::max(MINIMUM, m_max.y - m_min.y));
    m_CurrentSpeed = Random::Range(0, 10) < 6 ? speed : -speed;
    object().SetLocalPosition({m_CurrentSpeed > 0 ? m_min.x : m_max.x, m_BaseY, 0});
}

void CloudAnim::OnFrame(float seconds)
{
    constexpr float WAVE = 0.03f; // radians a unit
    const float x = object().localPosition().x + m_CurrentSpeed * seconds;
    if (x < m_min.x || x > m_max.x)
        return ChoosePath();
    object().SetLocalPosition({x, m_BaseY + std::sin(x * WAVE) * m_R, object().localPosition().z});
}

void FlipAnim::FlipPage(Ease ease, float seconds)
{
    m_FrontPage->SetLocalScale(1);
    m_BackPage->SetLocalScale({0, 1, 1});
    ScaleTo(m_FrontPage, {0, 1, 1}, seconds).With(ease);
    ScaleTo(m_BackPage, 1, seconds).With(ease).After(seconds);
    std::swap(m_FrontPage, m_BackPage);
}

constexpr float OPEN = 0.46f, CLOSED = -0.1f; // radius for "Wipe"

void SwitchAnimShaderEffect::OnCreate()
{
    if (!m_Image)
        m_Image = object().Find<engine::Graphic>();
    m_Image->SetMaterial("Wipe");
    m_Image->SetInput("_Radium", Vec3(OPEN));
}

void SwitchAnimShaderEffect::Move(float from, float to, float seconds, Ease ease, Run<> finished)
{
    const auto set = [image = Ref<engine::Graphic>(m_Image)](float radius) {
        image->SetInput("_Radium", Vec3(radius));
    };
    Animate(*this, from, to, seconds, set).With(ease).Unscaled().Then(std::move(finished));
}

void SwitchAnimShaderEffect::FadeIn(Run<> finished)
{
    Move(OPEN, CLOSED, m_FadeInDuration, Ease::OutQuad, std::move(finished));
}
void SwitchAnimShaderEffect::FadeOut(Run<> finished)
{
    Move(CLOSED, OPEN, m_FadeOutDuration, Ease::InQuad, std::move(finished));
}

void AlphaGradient::OnFrame(float)
{
    constexpr float MINIMUM = 0.2f;
    const Ref<SceneObject> row = object().parent();
    const Ref<engine::Graphic> graphic = object().Find<engine::Graphic>();
    if (!row || !graphic)
        return;
    const float step = std::min(m_MaxStep, 1 / float(row->childCount()));
    graphic->SetAlpha(std::clamp(1 - step * float(row->childCount() - object().siblingIndex()), MINIMUM, 1.0f));
}

static void KeepParticlesWithin(const SceneObject& view)
{
    const Ref<engine::RectTransform> frame = view.Find<engine::RectTransform>();
    for (const Ref<engine::ParticleEffect>& effect : view.FindAllBelow<engine::ParticleEffect>())
        if (!effect->isSeen)
            effect->isSeen = [frame](Vec3 position) {
                return !frame || frame->rect().has(Vec2(frame->object().ToLocal(position)));
            };
}

void EffectMask::OnFrame(float) { KeepParticlesWithin(object()); }
void MyMask::OnFrame(float) { KeepParticlesWithin(object()); }

void UIMeshModify::ModifyMesh(engine::FlatMesh& mesh) const
{
    if (m_BindPos.size() >= 4 && mesh.quads.size() == 1)
        std::copy_n(m_BindPos.begin(), 4, mesh.quads.front().corners.begin());
}

constexpr double JUMP = 0.4, LETTER_DELAY = 0.1; // seconds: one letter's jump, and the delay between letters

void TextJump::DOTextJump()
{
    const Ref<engine::Text> text = object().Find<engine::Text>();
    m_heights.resize(text ? text->text().size() : 0);
    for (float& height : m_heights)
        height = Random::Range(m_Height.x, m_Height.y);
    m_begin = Clock::scaled();
}

void TextJump::OnFrame(float)
{
    if (m_heights.empty())
        return;
    if (Clock::scaled() - m_begin > JUMP + LETTER_DELAY * double(m_heights.size()))
        m_heights.clear();
    Redraw();
}

// Shadow and outline are separate copies of the letters, drawn first.
void TextJump::ModifyMesh(engine::FlatMesh& mesh) const
{
    const Ref<engine::Text> text = object().Find<engine::Text>();
    const std::size_t layers = text ? 1 + bool(text->shadow) + (text->edgeWidth > 0) : 1;
    const std::size_t letters = mesh.quads.size() / layers;
    for (std::size_t i = 0; i < letters * layers && i % letters < m_heights.size(); ++i) {
        const double share = (Clock::scaled() - m_begin - LETTER_DELAY * double(i % letters)) / JUMP;
        if (share > 0 && share < 1)
            for (Vec2& corner : mesh.quads[i].corners)
                corner.y += m_heights[i % letters] * float(4 * share * (1 - share));
    }
}

void UITweenSprite::OnEnable()
{
    if (const Ref<engine::Image> image = object().Find<engine::Image>()) {
        m_SpriteOriginal = image->sprite();
        Flicker();
    }
}

void UITweenSprite::OnDisable()
{
    if (const Ref<engine::Image> image = object().Find<engine::Image>())
        image->SetSprite(m_SpriteOriginal);
}

Routine UITweenSprite::Flicker()
{
    constexpr int TIMES = 30;
    for (int i = 0; i < TIMES && !m_LstSprite.empty(); ++i) {
        co_await engine::RealSeconds(m_Duration);
        object().Find<engine::Image>()->SetSprite(m_LstSprite[std::size_t(Random::Range(0, int(m_LstSprite.size())))]);
    }
}
} // namespace game
