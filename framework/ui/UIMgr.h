#pragma once
#include <memory>
#include <vector>

#include "framework/core/Singleton.h"
#include "framework/ui/Panel.h"
#include "framework/ui/PanelInfo.h"
#include "framework/ui/UIRoot.h"

namespace game {
// Opens, orders, hides and closes all panels. Opening is deferred: the next re-sort, later in the same frame, makes the
// panel visible and passes its arguments. `opened` is only called at once if the panel has opened before.
class UIMgr : public TMonoSingleton<UIMgr> {
    COMPONENT(UIMgr, Component)
public:
    static constexpr std::string_view PATH = "[Tools]/UIMgr";

    // Opens a panel with the values that it declares.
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
    // For panels that are named in data, and for callers that need `opened`. panel.With(…) returns the arguments.
    void OpenByKey(Key panel, const Args& args = {}, PanelType type = PanelType::Auto, Run<AbstractPanel&> opened = {});
    // Opens it `offset` places above its master, or below if that is negative. It closes with the master.
    void OpenDependPanel(int masterID, Key panel, int offset, const Args& args = {}, Run<AbstractPanel&> opened = {});
    void CloseDependPanel(int masterID, Key panel);

    void ClosePanel(AbstractPanel& panel); // also destroys one that wasn't opened here
    void ClosePanelAsUIID(Key panel);
    void CloseParentPanel(AbstractPanel& panel, bool allParents); // the panel's master, or the outermost one
    void ReopenPanel(int uiID); // reopens an open panel with its values, after its template has changed
    void DestroyAllPanel(const std::function<bool(int panelID, int uiID)>& filter = {}); // and all cached ones
    void OnPanelForceDestroy(AbstractPanel& panel); // its view was destroyed elsewhere

    template <class T = AbstractPanel> Ref<T> FindPanel(Key panel) const
    {
        return FindOpen(panel.value).template As<T>();
    }
    bool isOpenOnlyFor(int masterID, Key panel) const; // no other panel has requested it
    int FindTopPanel() const;                          // uiID of the topmost one, nearly always an overlay; -1 for none
    int FindTopDialog() const;                         // the same without overlays
    int FindTopPanel(const std::vector<int>& among, bool isAmong) const; // false: the topmost one that isn't listed
    int openDialogCount() const;     // dialogs to close before the player can go on playing
    void ShortCachePanel(Key panel); // caches one more closed view until UnShortCachePanel
    void UnShortCachePanel(Key panel, bool clean);

    void SetPanelVisible(AbstractPanel& panel, bool isVisible);
    void SetPanelVisible(Key panel, bool isVisible); // all open ones of this kind
    void SetPanelSortingOrderDirty() { m_PanelSortingOrderDirty = true; }
    void SetPanelStateDirtyByPanelId(int panelID); // its parts have changed: the next re-sort applies its state again
    PanelHideMask topPanelHideMask() const { return m_TopPanelHideMask; }
    void SetTopPanelHideMask(PanelHideMask mask); // as if a panel on top of all others had it
    void LockInput(Object* owner);                // until it is unlocked or the owner is destroyed
    void UnlockInput(Object* owner);

    UIRoot& uiRoot() const { return *m_UIRoot; }
    EventSystem& uiEventSystem() { return m_UIEventSystem; } // for messages within a view, by panel id
    void OnSingletonInit() override;
protected:
    void OnFrame(float seconds) override;
    void OnLateFrame(float seconds) override;
private:
    using Info = std::shared_ptr<PanelInfo>;

    Info TakePanelInfo(Key panel); // a cached one, the open one or a new one
    bool LoadView(PanelInfo& info);
    void Present(const Info& info, Run<AbstractPanel&> opened);
    void AddMaster(PanelInfo& info, int masterID, int offset, const Args& args);
    void RemoveMaster(PanelInfo& info, int masterID);
    void SelectNextMaster(PanelInfo& info);

    void ClosePanelInfo(Info info); // by value: the lists drop the original
    void CloseOrphans(int gone);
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
    std::vector<Info> m_CachedPanelList;     // closed, latest last
    std::vector<Ref<Object>> m_InputLocks;
    int m_NextPanelID = 0;
    PanelHideMask m_TopPanelHideMask = PanelHideMask::None;
    bool m_PanelSortingOrderDirty = false, m_wasInputLocked = false;
};
} // namespace game
