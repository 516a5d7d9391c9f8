#pragma once
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/render/ParticleEffect.h"
#include "framework/Engine.h"

namespace game {
// A prop that gives way. Each time somebody runs into it, it trembles and loses its next piece; some time after the last
// one all are back.
class Interaction_Base : public Component {
    COMPONENT(Interaction_Base, Component, m_BaseRoot, m_ItemRoot, m_Effect, m_RecoverTime)
public:
    void Play();         // one blow
    void PlayComplete(); // the one that breaks the next piece
    void Recover();
    int left() const { return int(m_ItemRoot.size()) - m_PlayIndex; }
    Vec3 GetCurPos() const; // of the next piece; the prop's own when all are off
protected:
    void OnStart() override;
    void OnTriggerEnter(engine::Collider& other) override;
    virtual void Tremble() = 0;
    virtual void Break(SceneObject& piece) = 0;

    Ref<SceneObject> m_BaseRoot; // what trembles
private:
    // A piece may have particles of its own: "ShakeEffect" plays at each blow while the piece is there, "PlayEffect" at the
    // one that breaks it.
    struct Effects {
        Ref<engine::ParticleEffect> shake, play;
    };

    std::vector<Ref<SceneObject>> m_ItemRoot; // in the order of breaking
    std::vector<Effects> m_effects;           // of each
    std::string m_Effect;
    float m_RecoverTime = 20; // seconds
    int m_PlayIndex = 0;      // of the next piece
};

// Its pieces are off at once.
class Interaction_Tree : public Interaction_Base {
    COMPONENT(Interaction_Tree, Interaction_Base)
protected:
    void Tremble() override;
    void Break(SceneObject& piece) override;
};

// Each piece bursts into those that lie below it, and these shrink away.
class Interaction_Stone : public Interaction_Base {
    COMPONENT(Interaction_Stone, Interaction_Base, m_Power)
protected:
    void Tremble() override;
    void Break(SceneObject& piece) override;
private:
    float m_Power = 1.2f; // metres that they fly
};
} // namespace game
