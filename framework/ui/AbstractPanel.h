#pragma once
#include "framework/ui/AbstractPage.h"

namespace game {
// A screen, dialog or overlay. UIMgr opens it by id, keeps it in order and closes it.
class AbstractPanel : public AbstractPage {
    COMPONENT(AbstractPanel, AbstractPage, m_HideMask)
public:
    virtual int sortIndex() const { return -1; }           // above 0: a fixed position in the order
    virtual bool isOverlay() const { return false; }       // toasts and the like: on top, but covering nothing
    virtual bool closesOnBackKey() const { return false; } // whether the back key would close it now
    virtual BackKeyCodeResult OnBackKeyDown() { return BackKeyCodeResult::NONE; }
    virtual void OnTransitionFinish(int) {}

    PanelHideMask hideMask() const { return m_HideMask; }
    void SetHideMask(PanelHideMask mask); // what happens to the panels below
    bool customVisibleFlag() const { return m_CustomVisibleFlag; }
    void SetCustomVisibleFlag(bool isVisible);                // requested by the panel itself
    void SetSortingOrderDirty();                              // call it after adding canvases or particles
    int maxSortingOrder() const { return m_MaxSortingOrder; } // the first free order above it
    int lastOpenFrame() const { return m_LastOpenFrame; }
protected:
    virtual void OnPanelOpen() {} // at every opening; PanelOf has a version with values
    virtual void OpenWith(const Args&) { OnPanelOpen(); }
    virtual void OnBecomeHide() {}
    virtual void OnBecomeVisible() {}

    void OnStart() final;
    void OnViewEvent(ViewEvent event, const Args& args) override; // overrides must call it
    void BeforDestroy() override;                                 // here, too
private:
    friend class UIMgr;
    void Open(const Args& args);
    void SetSiblingIndexAndSortingOrder(int siblingIndex, int order);

    PanelHideMask m_HideMask = PanelHideMask::None;
    bool m_CustomVisibleFlag = true, m_IsOrderDirty = true;
    int m_SortingOrder = -1, m_MaxSortingOrder = -1, m_LastOpenFrame = -1;
};
} // namespace game
