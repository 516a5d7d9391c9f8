#include "game/entities/ParticleCtrller.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/render/ParticleEffect.h"
#include "engine/scene/Spawn.h"

namespace game {
using engine::ParticleEffect;

void ParticleCtrller::OnEnable()
{
    particle_systems = object().FindAllBelow<ParticleEffect>();
    m_Time = m_maxTime = 0;
    m_layer = 0;
    for (const Ref<ParticleEffect>& system : particle_systems)
        m_maxTime = std::max(m_maxTime, system->delay + std::max(system->seconds, system->life.y));
    for (const Ref<engine::Animator>& figure : object().FindAllBelow<engine::Animator>())
        if (const Ref<engine::PlayingClip> clip = figure->playing(0))
            m_maxTime = std::max(m_maxTime, clip->seconds());
}

void ParticleCtrller::SetAllLayers(int order)
{
    for (const Ref<engine::FlatRenderer>& part : object().FindAllBelow<engine::FlatRenderer>())
        part->SetSortingOrder(part->sortingOrder() - m_layer + order);
    m_layer = order;
}

void ParticleCtrller::OnFrame(float seconds)
{
    m_Time += seconds;
    if (m_maxTime != ENDLESS && m_Time >= m_maxTime)
        DestroyEffectGradually();
}

void ParticleCtrller::DestroyEffectGradually()
{
    constexpr float TIMEOUT = 5; // seconds for the last particles
    m_maxTime = m_maxTime == ENDLESS ? m_Time : m_maxTime;
    for (const Ref<ParticleEffect>& system : particle_systems)
        system->Stop();
    const auto isPlaying = [](const Ref<ParticleEffect>& system) { return system->isPlaying(); };
    if (m_Time <= m_maxTime + TIMEOUT && std::ranges::any_of(particle_systems, isPlaying))
        return;
    std::exchange(overCallback, {})();
    engine::Despawn(object());
}

void ParticleCtrller::DestroyEffect()
{
    overCallback = {};
    engine::Despawn(object());
}
} // namespace game
