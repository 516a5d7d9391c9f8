#pragma once
#include <vector>

#include "engine/scene/Spawn.h"
#include "engine/tween/Tween.h"
#include "framework/Engine.h"

namespace game {
// What fetches the goods that a quay buys. It comes, each piece becomes a crate on it, and it leaves.
class Carrier : public Component {
    COMPONENT(Carrier, Component, m_FirstCrate)
public:
    static constexpr float FLIGHT = 0.4f; // seconds from the seller to its deck

    virtual void Prepare() = 0; // out there, before it comes for the first time
    virtual void Come(Run<> there) = 0;
    virtual void Leave(Run<> ready) = 0;               // when the last piece has landed; ready: empty, to come again
    virtual bool isDeparting() const { return false; } // and worth a look

    void Load(engine::Spawned piece);
    void AddCrate(float delay = 0);
protected:
    int crates() const { return int(m_crates.size()); }
    void Unload() { m_crates.clear(); }
    void Honk(std::string_view horn) const;
private:
    Vec3 NextPlace() const;
    void Bounce();

    Vec3 m_FirstCrate{0};
    std::vector<engine::Spawned> m_crates;
    engine::Tween m_bounce;
};
} // namespace game
