#pragma once
#include "engine/navigation/Navigation.h"
#include "engine/render/LineRenderer.h"
#include "framework/Engine.h"

namespace game {
// Debugging aid: draws the latest path found by PathQuery on the ground until it is cleared.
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
