#include <algorithm>
#include <utility>

#include "framework/core/Log.h"
#include "framework/ui/LogConsole.h"
#include "framework/ui/UIFinder.h"
#include "framework/ui/UIMgr.h"

// UIMgr's re-sort: the order of the panels, and which of them are visible and take touches.
namespace game {
void UIMgr::OnFrame(float)
{
    LogConsole::ShowIfEnabled();
    if (const bool isLocked = isInputLocked(); std::exchange(m_wasInputLocked, isLocked) != isLocked)
        m_PanelSortingOrderDirty = true;
    ReSortPanel();
}

// Starts again if hooks open, close or mask panels. After too many passes, it continues in the next frame.
void UIMgr::ReSortPanel()
{
    constexpr int MAX_PASSES = 64;
    for (int pass = 0; m_PanelSortingOrderDirty; ++pass) {
        if (pass == MAX_PASSES) {
            Log::e("A panel keeps opening or changing panels");
            return;
        }
        m_PanelSortingOrderDirty = false;
        SortActivePanelInfo();
        ProcessPanelActiveState();
        if (DeliverOpens())
            Send(Events::OnPanelUpdate);
    }
}

void UIMgr::SortActivePanelInfo()
{
    std::ranges::stable_sort(m_ActivePanelInfoList, {}, [](const Info& info) { return info->sortIndex(); });
    int order = 0, siblingIndex = 0;
    for (const Info& info : m_ActivePanelInfoList)
        if (info->panel) {
            info->panel->SetSiblingIndexAndSortingOrder(siblingIndex++, order);
            order = info->panel->maxSortingOrder();
        }
}

void UIMgr::ProcessPanelActiveState()
{
    int mask = int(m_TopPanelHideMask) | int(isInputLocked() ? PanelHideMask::UnInteractive : PanelHideMask::None);
    const std::vector<Info> active = m_ActivePanelInfoList;
    for (auto info = active.rbegin(); info != active.rend(); ++info) {
        const bool hasPlace = (*info)->sortIndex() >= 0;
        SetActive(**info, hasPlace && !(mask & int(PanelHideMask::Hide)), hasPlace && mask == 0);
        if (const Ref<AbstractPanel> panel = (*info)->panel; panel && hasPlace && panel->customVisibleFlag())
            mask |= int(panel->hideMask());
    }
}

void UIMgr::SetActive(PanelInfo& info, bool isVisible, bool isInteractive)
{
    using State = PanelInfo::State;
    if (!info.panel)
        return;
    const bool isShown = isVisible && info.panel->customVisibleFlag();
    const State state = !isShown ? State::UnVisible : isInteractive ? State::Interactive : State::OnlyVisible;
    if (!std::exchange(info.isStateDirty, false) && state == info.state)
        return;
    const bool wasHidden = info.state == State::UnVisible;
    info.state = state;
    SceneObject& view = info.panel->object();
    if (isShown) {
        view.SetLayer(LayerDefine::LAYER_UI, true);
        view.SetActive(true);
        UITools::SetGraphicRaycasterState(view, isInteractive);
        if (wasHidden)
            m_UIRoot->ReleaseFreePos(view.localPosition());
        view.SetLocalPosition(info.defaultPos);
        info.panel->OnBecomeVisible();
    } else if (view.isActive()) {
        view.SetLayer(LayerDefine::LAYER_HIDE_UI, true);
        view.SetLocalPosition(m_UIRoot->RequireNextFreePos());
        info.panel->OnBecomeHide();
    }
}

bool UIMgr::DeliverOpens()
{
    const std::vector<Info> active = m_ActivePanelInfoList;
    for (const Info& info : active) {
        if (!info->panel || !info->panel->object().isActiveInScene() || info->nextMaster == info->currentMaster)
            continue;
        info->currentMaster = info->nextMaster;
        const auto param = std::ranges::find(info->requests, info->nextMaster, &PanelInfo::OpenParam::masterID);
        if (param == info->requests.end())
            continue;
        info->hasOpened = true;
        const Ref<AbstractPanel> panel = info->panel;
        const Args args = param->args;
        Guard(panel->uiName(), [&] { panel->Open(args); });
        for (const Run<AbstractPanel&>& opened : std::exchange(info->openListeners, {}))
            if (panel)
                Guard("opened panel", [&] { opened(*panel); });
        if (m_PanelSortingOrderDirty)
            return false;
    }
    return true;
}

void UIMgr::SetPanelVisible(AbstractPanel& panel, bool isVisible)
{
    panel.SetCustomVisibleFlag(isVisible);
    m_PanelSortingOrderDirty = true;
}

void UIMgr::SetPanelVisible(Key panel, bool isVisible)
{
    for (const Info& info : std::vector(m_ActivePanelInfoList))
        if (info->uiID == panel.value && info->panel)
            SetPanelVisible(*info->panel, isVisible);
}

void UIMgr::SetPanelStateDirtyByPanelId(int panelID)
{
    if (const Info info = FindInfo(panelID))
        info->isStateDirty = true;
}

void UIMgr::SetTopPanelHideMask(PanelHideMask mask)
{
    if (std::exchange(m_TopPanelHideMask, mask) != mask)
        m_PanelSortingOrderDirty = true;
}

void UIMgr::LockInput(Object* owner) { m_InputLocks.emplace_back(owner); }
void UIMgr::UnlockInput(Object* owner) { std::erase(m_InputLocks, Ref<Object>(owner)); }

bool UIMgr::isInputLocked() const
{
    return std::ranges::any_of(m_InputLocks, [](const Ref<Object>& owner) { return bool(owner); });
}
} // namespace game
