#include "framework/ui/AbstractPanel.h"

#include "engine/ui/Canvas.h"
#include "framework/ui/SortingOrderObserver.h"
#include "framework/ui/UIMgr.h"

namespace game {
void AbstractPanel::SetHideMask(PanelHideMask mask)
{
    if (std::exchange(m_HideMask, mask) != mask)
        UIMgr::S().SetPanelSortingOrderDirty();
}

void AbstractPanel::SetCustomVisibleFlag(bool isVisible)
{
    if (std::exchange(m_CustomVisibleFlag, isVisible) != isVisible && !parentPage())
        UIMgr::S().SetPanelVisible(*this, isVisible);
}

void AbstractPanel::OnStart() { SetSortingOrderDirty(); } // its own hooks may have added canvases

void AbstractPanel::SetSortingOrderDirty()
{
    m_IsOrderDirty = true;
    if (!parentPage())
        UIMgr::S().SetPanelSortingOrderDirty();
}

void AbstractPanel::OnViewEvent(ViewEvent event, const Args&)
{
    if (parentPage())
        return; // a panel inside another leaves this to the outer one
    if (event == ViewEvent::Action_ShowPanel || event == ViewEvent::Action_HidePanel)
        SetCustomVisibleFlag(event == ViewEvent::Action_ShowPanel);
    else if (event == ViewEvent::Action_ClosePanel)
        UIMgr::S().ClosePanel(*this);
}

void AbstractPanel::BeforDestroy()
{
    if (!parentPage())
        UIMgr::S().OnPanelForceDestroy(*this);
}

void AbstractPanel::Open(const Args& args)
{
    m_LastOpenFrame = Clock::frame();
    SendViewEvent(ViewEvent::OnPanelOpen);
    Guard(uiName() + ".OnPanelOpen", [&] { OpenWith(args); });
    SendViewEvent(ViewEvent::OnParamUpdate);
}

// Each canvas of the view gets a range of ten sorting orders, in hierarchy order.
void AbstractPanel::SetSiblingIndexAndSortingOrder(int siblingIndex, int order)
{
    constexpr int CANVAS_OFFSET = 10;
    if (!std::exchange(m_IsOrderDirty, false) && order == m_SortingOrder)
        return;
    m_SortingOrder = m_MaxSortingOrder = order;
    object().SetSiblingIndex(siblingIndex);
    for (const Ref<engine::Canvas>& canvas : object().FindAllBelow<engine::Canvas>()) {
        canvas->hasOwnOrder = true;
        canvas->SetOrder(m_MaxSortingOrder);
        m_MaxSortingOrder += CANVAS_OFFSET;
    }
    SendViewEvent(ViewEvent::OnSortingLayerUpdate);
    for (const Ref<SortingOrderObserver>& observer : object().FindAllBelow<SortingOrderObserver>())
        if (observer->object().isActiveInScene())
            observer->OnSortingOrderUpdate();
}
} // namespace game
