#pragma once
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "framework/Engine.h"
#include "framework/ui/UIDefine.h"

namespace game {
// Parent of all panels. It also assigns their sort indices and the off-screen positions of hidden ones.
class UIRoot : public Component {
    COMPONENT(UIRoot, Component, m_PanelRoot, m_HideRoot, m_UICamera, m_RootCanvas)
public:
    static constexpr int TOP_PANEL_INDEX = 10000000, GM_PANEL_INDEX = 20000000, FLOAT_PANEL_INDEX = 20000001;

    Ref<engine::RectTransform> panelRoot() const { return m_PanelRoot; }
    Ref<SceneObject> hideRoot() const { return m_HideRoot; } // never active: views are built below it
    Ref<engine::Camera> uiCamera() const { return m_UICamera; }
    Ref<engine::Canvas> rootCanvas() const { return m_RootCanvas; }

    int RequireNextPanelSortingOrder(PanelType type);
    void ReleasePanelSortingOrder(int index); // only the latest one is reused
    Vec3 RequireNextFreePos();                // far off screen, for hidden views
    void ReleaseFreePos(Vec3 position);
private:
    Ref<engine::RectTransform> m_PanelRoot;
    Ref<SceneObject> m_HideRoot;
    Ref<engine::Camera> m_UICamera;
    Ref<engine::Canvas> m_RootCanvas;
    int m_AutoPanelOrder = 10, m_TopPanelOrder = TOP_PANEL_INDEX;
    Vec3 m_NextFreePos{5000, 5000, 0};
};
} // namespace game
