#pragma once
#include <optional>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {
// Walks over the map by itself and keeps clear of the other agents.
class PathAgent : public Component {
    COMPONENT(PathAgent, Component, radius, speed, acceleration, turns)
public:
    ~PathAgent() override;

    void SetDestination(Vec3 point);
    void Stop();
    Vec3 destination() const { return m_destination.value_or(position()); }
    std::vector<Vec3> corners() const; // the next few of its way
    Vec3 velocity() const { return m_velocity; }
    void Move(Vec3 offset);               // by hand, without leaving the map
    void TurnTo(Vec3 way, float seconds); // little by little

    static void MoveAll(float seconds);
    static void ForgetMap(); // a new one is there: everybody starts again from where he stands

    float radius = 0.4f, speed = 3.5f, acceleration = 8;
    bool turns = true; // looks where it goes
protected:
    void OnEnable() override;
    void OnDisable() override;
private:
    void Join();
    void Leave();
    void Follow(float seconds);

    std::optional<Vec3> m_destination;
    Vec3 m_velocity{0}, m_place{0}; // where the crowd has put it last
    int m_member = -1;
};
} // namespace engine
