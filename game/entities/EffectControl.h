#pragma once
#include <string_view>

#include "framework/core/Singleton.h"
#include "framework/data/ResLoader.h"
#include "game/entities/ParticleCtrller.h"

namespace game {
// Smoke, sparks and bursts in the world, by the names of their templates. Used ones wait for their next turn.
class EffectControl : public TSingleton<EffectControl> {
public:
    // Ends by itself. Absent, after a log line, when there is no such effect.
    Ref<ParticleCtrller> PlayPosEffect(std::string_view name, Vec3 position);
    // The same for one that is hardly ever seen: it is made anew and destroyed.
    Ref<ParticleCtrller> PlayUnCacheEffPos(std::string_view name, Vec3 position, Run<> over);
    // One that somebody holds, anew and there; it belongs to no other object any more.
    static void PlayParticleSystem(SceneObject& effect, Vec3 position);
    void PreLoadWithPool(std::string_view name, int limit); // so many wait at most; 0: no limit
    void RecycleAll();                                      // ends all of them at once
private:
    std::vector<Ref<ParticleCtrller>> m_LstPosEffs; // on their way
    Pooled<ResLoader> m_Loader = ResLoader::Allocate("EffectControl");
};
} // namespace game
