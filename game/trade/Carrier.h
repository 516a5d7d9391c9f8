#pragma once
#include <vector>

#include "engine/scene/Spawn.h"
#include "engine/tween/Tween.h"
#include "framework/Engine.h"

namespace game {
// Base class of the vehicles that fetch what a quay buys. A carrier arrives, is loaded piece by piece, and leaves. Each
// piece becomes a crate on its deck.
class Carrier : public Component {
    COMPONENT(Carrier, Component, m_FirstCrate)
public:
    static constexpr float FLIGHT = 0.4f; // seconds from the seller to its deck

    virtual void Prepare() = 0; // moves it to its start, before the first trip
    virtual void Arrive(Run<> arrived) = 0;
    virtual void Leave(Run<> ready) = 0; // after the last piece has landed; ready: empty, able to return

    void Load(engine::Spawned piece);
protected:
    int crates() const { return int(m_crates.size()); }
    void Unload() { m_crates.clear(); }
    void Honk(std::string_view horn) const;
private:
    Vec3 NextPlace() const;
    void AddCrate();
    void Bounce();

    Vec3 m_FirstCrate{0};
    std::vector<engine::Spawned> m_crates;
    engine::Tween m_bounce;
};
} // namespace game
