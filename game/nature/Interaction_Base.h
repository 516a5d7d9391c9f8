#pragma once
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/render/ParticleEffect.h"
#include "framework/Engine.h"

namespace game {
// A breakable prop. Each time the player runs into it, it shakes and loses a piece. Some time after the last one, all
// pieces return.
class Interaction_Base : public Component {
    COMPONENT(Interaction_Base, Component, m_BaseRoot, m_ItemRoot, m_Effect, m_RecoverTime)
public:
    void Play();         // a hit
    void PlayComplete(); // a hit that breaks off the next piece
    void Recover();
    int left() const { return int(m_ItemRoot.size()) - m_PlayIndex; }
    Vec3 GetCurPos() const; // of the next piece, or of the prop if none is left
protected:
    void OnStart() override;
    void OnTriggerEnter(engine::Collider& other) override;
    virtual void Tremble() = 0;
    virtual void Break(SceneObject& piece) = 0;

    Ref<SceneObject> m_BaseRoot; // the part that shakes
private:
    // Optional particle effects of a piece. "ShakeEffect" plays at each hit while the piece is there, "PlayEffect" at
    // the hit that breaks it off.
    struct Effects {
        Ref<engine::ParticleEffect> shake, play;
    };

    std::vector<Ref<SceneObject>> m_ItemRoot; // in the order of breaking
    std::vector<Effects> m_effects;           // one entry per piece
    std::string m_Effect;
    float m_RecoverTime = 20; // seconds
    int m_PlayIndex = 0;      // of the next piece
};

// Its pieces disappear immediately.
class Interaction_Tree : public Interaction_Base {
    COMPONENT(Interaction_Tree, Interaction_Base)
protected:
    void Tremble() override;
    void Break(SceneObject& piece) override;
};

// Each piece bursts into its child objects, which then shrink away.
class Interaction_Stone : public Interaction_Base {
    COMPONENT(Interaction_Stone, Interaction_Base, m_Power)
protected:
    void Tremble() override;
    void Break(SceneObject& piece) override;
private:
    float m_Power = 1.2f; // metres that the fragments fly
};
} // namespace game
