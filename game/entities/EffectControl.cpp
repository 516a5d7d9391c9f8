#include "game/entities/EffectControl.h"

#include "engine/scene/Spawn.h"

namespace game {
using engine::Template;

Ref<ParticleCtrller> EffectControl::PlayPosEffect(std::string_view name, Vec3 position)
{
    const Ref<SceneObject> effect = engine::Spawn(m_Loader->LoadSync<Template>(name)).Release();
    if (!effect)
        return nullptr;
    effect->SetPosition(position);
    return effect->FindOrAdd<ParticleCtrller>();
}

void EffectControl::PreLoadWithPool(std::string_view name, int limit)
{
    const Asset<Template> effect = m_Loader->LoadSync<Template>(name);
    if (effect && limit > 0)
        engine::LimitSpawnPool(effect, limit);
    engine::Spawn(effect); // and back at once
}
} // namespace game
