#include "game/entities/EffectControl.h"

#include "engine/render/ParticleEffect.h"
#include "engine/scene/Spawn.h"

namespace game {
using engine::Template;

Ref<ParticleCtrller> EffectControl::PlayPosEffect(std::string_view name, Vec3 position)
{
    const Ref<SceneObject> effect = engine::Spawn(m_Loader->LoadSync<Template>(name)).Release();
    if (!effect)
        return nullptr;
    effect->SetPosition(position);
    std::erase_if(m_LstPosEffs, [](const Ref<ParticleCtrller>& over) { return !over; });
    return m_LstPosEffs.emplace_back(effect->FindOrAdd<ParticleCtrller>());
}

Ref<ParticleCtrller> EffectControl::PlayUnCacheEffPos(std::string_view name, Vec3 position, Run<> over)
{
    const Asset<Template> original = engine::Assets::Load<Template>(name);
    if (!original)
        return nullptr;
    SceneObject& effect = engine::Instantiate(original);
    effect.SetPosition(position);
    ParticleCtrller& life = effect.FindOrAdd<ParticleCtrller>();
    life.overCallback = std::move(over);
    return life;
}

void EffectControl::PlayParticleSystem(SceneObject& effect, Vec3 position)
{
    effect.SetParent(nullptr);
    effect.SetPosition(position);
    for (const Ref<engine::ParticleEffect>& part : effect.FindAllBelow<engine::ParticleEffect>()) {
        part->SetEnabled(false); // removes particles that are still flying at the old place
        part->SetEnabled(true);
        part->Play();
    }
}

void EffectControl::RecycleAll()
{
    for (const Ref<ParticleCtrller>& effect : std::exchange(m_LstPosEffs, {}))
        if (effect)
            effect->DestroyEffect();
}

void EffectControl::PreLoadWithPool(std::string_view name, int limit)
{
    const Asset<Template> effect = m_Loader->LoadSync<Template>(name);
    if (effect && limit > 0)
        engine::LimitSpawnPool(effect, limit);
    engine::Spawn(effect); // returns to the pool at once
}
} // namespace game
