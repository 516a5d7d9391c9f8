#pragma once
#include <vector>

#include "framework/data/ResLoader.h"
#include "framework/ui/AbstractPanel.h"

namespace game {
// An open or cached panel: which panels requested it, with which arguments, and its position in the order.
struct PanelInfo {
    enum class State { Ready, UnVisible, OnlyVisible, Interactive };
    struct OpenParam {
        int masterID;        // the panel that requested it; often itself
        int sortIndexOffset; // relative to the master
        Args args;
    };

    int panelID = -1, uiID = -1;
    Ref<AbstractPanel> panel;
    State state = State::Ready;
    bool isStateDirty = false, hasOpened = false;
    Vec3 defaultPos{0};
    int ownSortIndex = -1;
    std::vector<OpenParam> requests;
    int nextMaster = -1, currentMaster = -1; // whose arguments are shown next, and whose were last
    std::vector<Run<AbstractPanel&>> openListeners;
    Pooled<ResLoader> loader; // resources that the panel needs besides its template

    int sortIndex() const { return panel && panel->sortIndex() > 0 ? panel->sortIndex() : ownSortIndex; }
    bool RemoveRequest(int masterID)
    {
        return std::erase_if(requests, [masterID](const OpenParam& param) { return param.masterID == masterID; }) > 0;
    }
};
} // namespace game
