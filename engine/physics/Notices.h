#pragma once

namespace engine {
struct Presence;

// Who overlaps whom, and who has been told. Once per physics step: Enter in the first that overlaps, Stay in each later
// one, Exit in the first that doesn't. Whoever is hidden hears nothing more; the other side gets its Exit in the next
// step, or before a destroyed collider is freed.
class Notices {
public:
    static void Send(float seconds); // for one step
    static void Part(Presence& hidden);
    static void SendLast(Presence& dying);
    static void Forget(Presence& gone);
};
} // namespace engine
