#include "framework/ui/WorldUI.h"

#include "engine/render/Camera.h"
#include "framework/ui/UIMgr.h"

namespace game {
using engine::Camera;

Vec3 ScenePosToUIPos(Vec3 world)
{
    const Ref<Camera> camera = Camera::Main();
    return camera ? UIMgr::S().uiRoot().uiCamera()->ToWorld(camera->ToViewport(world)) : Vec3(0);
}

void WorldUI::OnStep(float)
{
    if (m_UpdateType == WorldUIBindUpdateType::PhysicsStep)
        Place();
}

void WorldUI::OnLateFrame(float)
{
    if (m_UpdateType == WorldUIBindUpdateType::AfterFrame)
        Place();
}

// Forces one more update in the frame in which the point leaves the view, so that the element ends up outside as well.
bool WorldUI::IsInView()
{
    constexpr float MARGIN = 0.2f;
    const Ref<Camera> camera = Camera::Main();
    if (!camera || object().layerNumber() == LayerDefine::LAYER_HIDE_UI)
        return false;
    m_ViewPos = camera->ToViewport(point() + m_WorldOffset);
    const auto isNear = [](float share) { return share >= -MARGIN && share <= 1 + MARGIN; };
    const bool isInView = isNear(m_ViewPos.x) && isNear(m_ViewPos.y);
    if (!isInView && m_IsInScene)
        m_IsDirty = true;
    m_IsInScene = isInView;
    return isInView;
}

void WorldUI::Place()
{
    if (!isBound() || (!IsInView() && !m_IsDirty))
        return;
    const Vec3 position = ScenePosToUIPos(point() + m_WorldOffset);
    if (!std::exchange(m_IsDirty, false) && position == m_LastPosition)
        return;
    m_LastPosition = position;
    SceneObject& element = m_TargetUI ? *m_TargetUI : object();
    element.SetPosition(position);
    const Vec3 local = element.localPosition();
    element.SetLocalPosition(Vec3(AdjustPosition(Vec2(local)), 0) + m_UIOffset);
}
} // namespace game
