#pragma once
#include "engine/render/FlatRenderer.h"
#include "engine/ui/Canvas.h"
#include "framework/Engine.h"

namespace game {
// Keeps particles or sprites of a view at a fixed offset above one of its canvases, wherever the view is in the order.
class SortingOrderObserver : public Component {
    COMPONENT(SortingOrderObserver, Component, m_TargetCanvas, m_OrderOffset, m_Renderer)
public:
    virtual void OnSortingOrderUpdate() // when the view's canvases have new orders
    {
        if (m_TargetCanvas && m_Renderer)
            m_Renderer->SetSortingOrder(m_TargetCanvas->order() + m_OrderOffset);
    }
private:
    Maybe<engine::Canvas> m_TargetCanvas;
    int m_OrderOffset = 0;
    Maybe<engine::FlatRenderer> m_Renderer;
};
} // namespace game
