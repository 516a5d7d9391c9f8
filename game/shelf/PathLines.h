#pragma once
#include "engine/navigation/Navigation.h"
#include "engine/render/LineRenderer.h"
#include "framework/Engine.h"

namespace game {
// Draws a way on the ground as PathQuery answers it, for whoever looks for a fault in it: the last one, until it is cleared.
class PathLines : public Component {
    COMPONENT(PathLines, Component)
public:
    void OnPathComplete(const std::shared_ptr<const engine::Path>& path)
    {
        m_line->SetPoints(path && !path->isPartial ? path->points : std::vector<Vec3>());
    }
    void ClearPrevious() { m_line->Clear(); }
protected:
    void OnCreate() override { m_line = object().FindOrAdd<engine::LineRenderer>(); }
private:
    Ref<engine::LineRenderer> m_line;
};
} // namespace game
