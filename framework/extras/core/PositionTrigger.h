#pragma once
#include <functional>

#include "framework/Engine.h"

namespace game {
// Fires each time a moving position reaches the next mark along one axis.
class PositionTrigger {
public:
    enum class DirMode { X, Y, Z };

    // `reached` returns the distance to the next mark; if that isn't positive, the trigger stops for good.
    void Init(Vec3 mark, std::function<Vec3()> position, std::function<float()> reached, DirMode axis)
    {
        m_TriggerPosition = mark;
        m_PositionGetter = std::move(position);
        m_OnTriggerActive = std::move(reached);
        m_Axis = int(axis);
    }
    void Update() // call it every frame
    {
        if (!m_PositionGetter)
            return;
        const Vec3 position = m_PositionGetter();
        while (m_PositionGetter && IsPassTrigger(position)) {
            const float step = m_OnTriggerActive();
            AddTriggerOffset(step);
            if (!(step > 0))
                m_PositionGetter = nullptr;
        }
    }
    void AddTriggerOffset(float offset) { m_TriggerPosition[m_Axis] += offset; }
    bool IsPassTrigger(Vec3 position) const { return position[m_Axis] >= m_TriggerPosition[m_Axis]; }
private:
    Vec3 m_TriggerPosition{0};
    int m_Axis = 0;
    std::function<Vec3()> m_PositionGetter;
    std::function<float()> m_OnTriggerActive;
};
} // namespace game
