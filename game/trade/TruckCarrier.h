#pragma once
#include "game/buildings/Segment.h"
#include "game/trade/Carrier.h"

namespace game {
// A truck that arrives on one road and leaves on another.
class TruckCarrier : public Carrier {
    COMPONENT(TruckCarrier, Carrier, m_WayIn, m_WayOut)
public:
    void Prepare() override;
    void Arrive(Run<> arrived) override;
    void Leave(Run<> ready) override;
private:
    void Drive(const Segment& road, Run<> arrived);

    Ref<Segment> m_WayIn, m_WayOut;
};
} // namespace game
