#include "game/nature/Interaction_Base.h"

#include "engine/tween/Tween.h"
#include "game/entities/EffectControl.h"

namespace game {
constexpr engine::Shake SHAKE{.seconds = 0.2f, .strength = Vec3(0.15f), .vibrato = 5};

// Attaches the effects to the prop itself, since they would otherwise disappear with their piece.
void Interaction_Base::OnStart()
{
    const auto find = [this](const SceneObject& piece, std::string_view name) {
        const Ref<SceneObject> node = piece.FindChild(name);
        const Ref<engine::ParticleEffect> effect = node ? node->Find<engine::ParticleEffect>() : nullptr;
        if (effect)
            node->SetParent(object());
        return effect;
    };
    for (const Ref<SceneObject>& piece : m_ItemRoot)
        m_effects.push_back({find(*piece, "ShakeEffect"), find(*piece, "PlayEffect")});
}

Vec3 Interaction_Base::GetCurPos() const
{
    return left() > 0 ? m_ItemRoot[std::size_t(m_PlayIndex)]->position() : position();
}

void Interaction_Base::Play()
{
    if (left() <= 0)
        return;
    engine::FinishTweens(m_BaseRoot); // otherwise the prop would stay crooked
    Tremble();
    if (!m_Effect.empty())
        EffectControl::S().PlayPosEffect(m_Effect, position() + Vec3(0, 0.2f, 0));
    for (std::size_t i = std::size_t(m_PlayIndex); i < m_effects.size(); ++i)
        if (m_effects[i].shake)
            m_effects[i].shake->Play();
    if (const Effects* const next = m_effects.empty() ? nullptr : &m_effects[std::size_t(m_PlayIndex)];
        next && next->play)
        next->play->Play();
}

void Interaction_Base::PlayComplete()
{
    if (left() <= 0)
        return;
    Break(*m_ItemRoot[std::size_t(m_PlayIndex++)]);
    if (left() == 0 && m_RecoverTime > 0)
        engine::Delay(*this, m_RecoverTime, {this, &Interaction_Base::Recover});
}

void Interaction_Base::Recover()
{
    constexpr float SECONDS = 0.5f;
    m_PlayIndex = 0;
    for (const Ref<SceneObject>& piece : m_ItemRoot) {
        engine::FinishTweens(piece);
        piece->SetActive(true);
        piece->SetLocalScale(0);
        engine::ScaleTo(piece, 1, SECONDS);
    }
}

void Interaction_Base::OnTriggerEnter(engine::Collider& other)
{
    if (other.object().layer() != "Player")
        return;
    Play();
    PlayComplete();
}

void Interaction_Tree::Tremble()
{
    engine::ShakeAngles(m_BaseRoot, {SHAKE.seconds, 60.0f * SHAKE.strength, SHAKE.vibrato, SHAKE.randomness});
}
void Interaction_Tree::Break(SceneObject& piece) { piece.SetLocalScale(0); }

void Interaction_Stone::Tremble() { engine::ShakeScale(m_BaseRoot, SHAKE); }

void Interaction_Stone::Break(SceneObject& piece)
{
    constexpr float FLIGHT = 0.5f, SHRINKING = 0.4f;
    for (const Ref<SceneObject>& fragment : piece.children()) {
        const Vec3 place = fragment->localPosition(), size = fragment->localScale();
        const Vec3 offset = m_Power * engine::Direction(Vec3(0, -0.1f, 0), place) * Vec3(1, 0, 1);
        const auto putBack = [place, size](SceneObject* shrunk) {
            shrunk->SetLocalPosition(place);
            shrunk->SetLocalScale(size);
            shrunk->parent()->SetActive(false);
        };
        engine::JumpLocalTo(fragment, place + offset, 0.5f, FLIGHT);
        engine::ScaleTo(fragment, 0, SHRINKING).After(FLIGHT).Then({fragment.operator->(), putBack});
    }
}
} // namespace game
