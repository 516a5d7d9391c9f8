#pragma once
#include "framework/Engine.h"

namespace game {
// Returns its object to the pool a fixed time after it was enabled.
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
