#pragma once
#include <string_view>

#include "framework/core/Singleton.h"
#include "framework/data/ResLoader.h"
#include "game/entities/ParticleCtrller.h"

namespace game {
// Plays smoke, sparks and bursts in the world, by the names of their templates. Finished effects are pooled.
class EffectControl : public TSingleton<EffectControl> {
public:
    // Ends by itself. If there is no such effect, logs that and returns null.
    Ref<ParticleCtrller> PlayPosEffect(std::string_view name, Vec3 position);
    // The same for an effect that is rarely seen: it is created and destroyed each time, without a pool.
    Ref<ParticleCtrller> PlayUnCacheEffPos(std::string_view name, Vec3 position, Run<> over);
    // Detaches an effect of the caller from its parent, and restarts it at this position.
    static void PlayParticleSystem(SceneObject& effect, Vec3 position);
    void PreLoadWithPool(std::string_view name, int limit); // at most this many are pooled; 0: no limit
    void RecycleAll();                                      // ends all of them at once
private:
    std::vector<Ref<ParticleCtrller>> m_LstPosEffs; // still playing
    Pooled<ResLoader> m_Loader = ResLoader::Allocate("EffectControl");
};
} // namespace game
