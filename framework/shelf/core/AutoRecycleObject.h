#pragma once
#include "framework/Engine.h"

namespace game {
// Gives its object back to its pool some time after each use has begun.
class AutoRecycleObject : public Component {
    COMPONENT(AutoRecycleObject, Component, m_DelayTime)
public:
    void SetDelayTime(float seconds); // from now
protected:
    void OnEnable() override { SetDelayTime(m_DelayTime); }
    void OnDisable() override;
private:
    void Recycle();

    float m_DelayTime = 1; // seconds
    int m_Timer = -1;
};
} // namespace game
