#pragma once
#include <memory>
#include <vector>

#include "framework/core/Singleton.h"
#include "framework/ui/Panel.h"
#include "framework/ui/PanelInfo.h"
#include "framework/ui/UIRoot.h"

namespace game {
// Opens, orders, hides and closes all panels. Nothing of a panel runs inside the call that opens it: the next re-sort,
// later in the same frame, makes it visible and gives it its arguments. Only for one that is open or has been, `opened`
// is called at once.
class UIMgr : public TMonoSingleton<UIMgr> {
    COMPONENT(UIMgr, Component)
public:
    static constexpr std::string_view PATH = "[Tools]/UIMgr";

    // With the values that the panel is declared with.
    template <class... V, class... A> void OpenPanel(const Panel<V...>& panel, const A&... values)
    {
        OpenByKey(panel, panel.With(values...));
    }
    template <class... V, class... A> void OpenTopPanel(const Panel<V...>& panel, const A&... values)
    {
        OpenByKey(panel, panel.With(values...), PanelType::Top);
    }
    template <class... V, class... A> void OpenBottomPanel(const Panel<V...>& panel, const A&... values)
    {
        OpenByKey(panel, panel.With(values...), PanelType::Bottom);
    }
    // For what names panels as data, and for who wants to know when it is open: panel.With(…) are its values.
    void OpenByKey(Key panel, const Args& args = {}, PanelType type = PanelType::Auto, Run<AbstractPanel&> opened = {});
    // Just above its master, and closed with it.
    void OpenDependPanel(int masterID, Key panel, int offset, const Args& args = {}, Run<AbstractPanel&> opened = {});
    void CloseDependPanel(int masterID, Key panel);

    void ClosePanel(AbstractPanel& panel); // one that nobody has opened here is destroyed
    void ClosePanelAsUIID(Key panel);
    void CloseParentPanel(AbstractPanel& panel, bool allParents); // the one that asked for it, or the first of them
    void RenewPanel(int uiID); // an open one closes and opens anew with its values: its template has changed
    void DestroyAllPanel(const std::function<bool(int panelID, int uiID)>& filter = {}); // and all that wait
    void OnPanelForceDestroy(AbstractPanel& panel); // somebody else has destroyed its view

    template <class T = AbstractPanel> Ref<T> FindPanel(Key panel) const
    {
        return FindOpen(panel.value).template As<T>();
    }
    bool isOnlyFor(int masterID, Key panel) const; // nobody else has asked for it
    int FindTopPanel() const;  // the uppermost one's id, nearly always that of an overlay; -1 for none
    int FindTopDialog() const; // the same without overlays
    int FindTopPanel(const std::vector<int>& among, bool isAmong) const;
    int openDialogs() const;         // how many the player must close before he can play on
    void ShortCachePanel(Key panel); // keeps one more closed view for a while
    void UnShortCachePanel(Key panel, bool clean);

    void SetPanelVisible(AbstractPanel& panel, bool isVisible);
    void SetPanelVisible(Key panel, bool isVisible); // all that are open of this kind
    void SetPanelSortingOrderDirty() { m_PanelSortingOrderDirty = true; }
    void SetPanelStateDirtyByPanelId(int panelID); // the next re-sort shows and locks it anew: it has other parts now
    PanelHideMask topPanelHideMask() const { return m_TopPanelHideMask; }
    void SetTopPanelHideMask(PanelHideMask mask); // as if a panel above all had it
    void LockInput(Object* owner);                // locked while a living owner holds it
    void UnlockInput(Object* owner);

    UIRoot& uiRoot() const { return *m_UIRoot; }
    EventSystem& uiEventSystem() { return m_UIEventSystem; } // what views tell each other, by panel id
    void OnSingletonInit() override;
protected:
    void OnFrame(float seconds) override;
    void OnLateFrame(float seconds) override;
private:
    using Info = std::shared_ptr<PanelInfo>;

    Info TakePanelInfo(Key panel); // a waiting one, the open one or a new one
    bool LoadView(PanelInfo& info);
    void Present(const Info& info, Run<AbstractPanel&> opened);
    void AddMaster(PanelInfo& info, int masterID, int offset, const Args& args);
    void RemoveMaster(PanelInfo& info, int masterID);
    void SelectNextMaster(PanelInfo& info);

    void ClosePanelInfo(Info info); // its own copy: it takes the original out of the lists
    void CloseMasterless(int gone);
    void DestroyView(PanelInfo& info);
    void RemoveFromActive(const Info& info);

    void ReSortPanel();
    void SortActivePanelInfo();
    void ProcessPanelActiveState();
    bool DeliverOpens(); // false when a hook has changed something
    void SetActive(PanelInfo& info, bool isVisible, bool isInteractive);
    void OnBackKeyDown(const Ref<KeyCodeEventInfo>& key);

    Info FindInfo(int panelID) const;
    Ref<AbstractPanel> FindOpen(int uiID) const;
    int CountViews(int uiID) const;
    bool isInputLocked() const;

    Ref<UIRoot> m_UIRoot;
    EventSystem m_UIEventSystem;
    std::vector<Info> m_ActivePanelInfoList; // the lowest first
    std::vector<Info> m_CachedPanelList;     // closed, the youngest last
    std::vector<Ref<Object>> m_InputLocks;
    int m_NextPanelID = 0;
    PanelHideMask m_TopPanelHideMask = PanelHideMask::None;
    bool m_PanelSortingOrderDirty = false, m_wasInputLocked = false;
};
} // namespace game
