#pragma once

namespace engine {
struct ColliderState;

// Tracks overlaps, and calls the trigger hooks once per physics step: Enter in the first step with an overlap, Stay in
// each later one, Exit in the first without. A disabled collider gets no more calls. The other one gets its Exit in the
// next step, or before a destroyed collider is freed.
class TriggerEvents {
public:
    static void Send(float seconds); // for one step
    static void EndOverlaps(ColliderState& hidden);
    static void SendRemainingExits(ColliderState& dying);
    static void Forget(ColliderState& gone);
};
} // namespace engine
