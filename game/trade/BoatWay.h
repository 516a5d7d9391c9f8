#pragma once
#include "engine/base/Math.h"

namespace game {
// From where a boat waits (0) to its quay (1), seen from the quay, at which it lies along x.
class BoatWay {
public:
    BoatWay() = default;
    explicit BoatWay(engine::Vec3 away); // in a bow, when the quay isn't straight ahead
    BoatWay(engine::Vec3 away, engine::Vec3 bridge, engine::Vec3 through); // with the direction in which it passes that

    engine::Vec3 At(float share) const;
    float metres() const { return m_metres; }
    float bridge() const { return m_bridge; } // the share at which it lies
private:
    struct Piece {
        engine::Vec3 from{0}, leaving{0}, to{0}, arriving{0}; // how it leaves and arrives: metres for the whole piece
    };

    Piece m_out, m_home; // up to the bridge, if there is one, and from there
    float m_metres = 0, m_bridge = 0;
};
} // namespace game
