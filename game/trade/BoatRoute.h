#pragma once
#include "engine/base/Math.h"

namespace game {
// A boat's route from its waiting place (0) to the quay (1), relative to the quay, where the boat lies along x.
class BoatRoute {
public:
    BoatRoute() = default;
    explicit BoatRoute(engine::Vec3 away);                                   // curved if the quay isn't straight ahead
    BoatRoute(engine::Vec3 away, engine::Vec3 bridge, engine::Vec3 through); // through: its direction at the bridge

    engine::Vec3 At(float share) const;
    float metres() const { return m_metres; }
    float bridge() const { return m_bridge; } // the share at which the route crosses the bridge
private:
    struct Piece {
        engine::Vec3 from{0}, leaving{0}, to{0}, arriving{0}; // leaving, arriving: tangents, in metres per piece
    };

    Piece m_out, m_home; // up to the bridge, if there is one, and on to the quay
    float m_metres = 0, m_bridge = 0;
};
} // namespace game
