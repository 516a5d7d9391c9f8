#pragma once
#include <vector>

#include "engine/physics/Body.h"
#include "framework/Engine.h"
#include "game/entities/WheelDrive.h"

namespace game {
// A small car without a driver. It circles through its points, and stops for anyone in its way.
class CarEngine : public Component {
    COMPONENT(CarEngine, Component, maxSteerAngle, turnSpeed, maxSpeed, raycastLength, nodes)
public:
    void StartEngine(std::vector<Ref<SceneObject>> points, Run<> arrived); // the callback runs after each lap
    bool isBraking() const { return m_isBraking; }
protected:
    void OnStart() override;
    void OnStep(float seconds) override;
private:
    bool isSomebodyAhead() const;
    void CheckNode();

    float maxSteerAngle = 35, turnSpeed = 120; // degrees; degrees a second
    float maxSpeed = 1.5f, raycastLength = 1;  // metres a second; metres
    std::vector<Ref<SceneObject>> nodes;
    Wheels m_Wheels;
    Ref<engine::Body> m_Body;
    std::size_t m_CurNodeIndex = 0;
    float m_currentSpeed = 0;
    bool m_isBraking = false;
    Run<> m_arriveCallback;
};
} // namespace game
