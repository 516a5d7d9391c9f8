#pragma once
#include "framework/ui/AbstractPage.h"

namespace game {
// A screen, dialog or overlay. UIMgr opens it by id, keeps it in order and closes it.
class AbstractPanel : public AbstractPage {
    COMPONENT(AbstractPanel, AbstractPage, m_HideMask)
public:
    virtual int sortIndex() const { return -1; }         // above 0: its fixed place in the order
    virtual bool isOverlay() const { return false; }     // toasts and the like lie over everything and cover nothing
    virtual bool endsByBackKey() const { return false; } // now
    virtual BackKeyCodeResult OnBackKeyDown() { return BackKeyCodeResult::NONE; }
    virtual void OnTransitionFinish(int) {}

    PanelHideMask hideMask() const { return m_HideMask; }
    void SetHideMask(PanelHideMask mask); // what happens to the panels below
    bool customVisibleFlag() const { return m_CustomVisibleFlag; }
    void SetCustomVisibleFlag(bool isVisible);                // the panel's own wish
    void SetSortingOrderDirty();                              // it has other canvases or particles now
    int maxSortingOrder() const { return m_MaxSortingOrder; } // the first free one above it
    int lastOpenFrame() const { return m_LastOpenFrame; }
protected:
    virtual void OnPanelOpen() {} // at every opening; PanelOf has one with values
    virtual void OpenWith(const Args&) { OnPanelOpen(); }
    virtual void OnBecomeHide() {}
    virtual void OnBecomeVisible() {}

    void OnStart() final;
    void OnViewEvent(ViewEvent event, const Args& args) override; // call it when you override it
    void BeforDestroy() override;                                 // this one, too
private:
    friend class UIMgr;
    void Open(const Args& args);
    void SetSiblingIndexAndSortingOrder(int siblingIndex, int order);

    PanelHideMask m_HideMask = PanelHideMask::None;
    bool m_CustomVisibleFlag = true, m_IsOrderDirty = true;
    int m_SortingOrder = -1, m_MaxSortingOrder = -1, m_LastOpenFrame = -1;
};
} // namespace game
