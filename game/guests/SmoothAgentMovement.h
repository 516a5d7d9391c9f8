#pragma once
#include <limits>
#include <vector>

#include "engine/navigation/PathAgent.h"
#include "framework/Engine.h"

namespace game {
// Leads an agent along a way without corners. It walks by hand: an agent on its own would be pushed away by those who
// follow it. With a place to stroll in it finds its own ways there, one after the other, as long as somebody can see it.
class SmoothAgentMovement : public Component {
    COMPONENT(SmoothAgentMovement, Component, SmoothingLength, SmoothingSections, SmoothingFactor, Smoothing,
              TargetLerpSpeed, m_StrollRadius)
public:
    void SetDestination(Vec3 point);
    bool isMoving() const { return PathIndex < PathLocations.size(); }
    const std::vector<Vec3>& path() const { return PathLocations; }
protected:
    void OnStart() override;
    void OnFrame(float seconds) override;
private:
    std::vector<Vec3> Smoothed(const std::vector<Vec3>& corners) const;
    void Clean(std::vector<Vec3>& points) const;
    void Follow(float seconds);
    void Stroll(float seconds);

    float SmoothingLength = 0.25f; // how far a bend reaches
    int SmoothingSections = 10;    // points of each
    float SmoothingFactor = 0;     // how well a piece must follow its bend's direction
    float Smoothing = 0.25f, TargetLerpSpeed = 1;
    float m_StrollRadius = 0; // metres around where it began; 0: it goes only where it is sent
    Ref<engine::PathAgent> Agent;
    std::vector<Vec3> PathLocations;
    std::size_t PathIndex = 0;
    Vec3 TargetDirection{0}, m_home{0};
    float LerpTime = 0, m_rest = 0; // seconds
};
} // namespace game
