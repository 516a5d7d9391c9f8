#include "game/entities/PlayerAttention.h"

#include <algorithm>

#include "framework/extras/ui/PopupMenu.h"
#include "framework/ui/UIMgr.h"
#include "game/entities/GameCamMgr.h"
#include "game/ids/panels/Guide.h"
#include "game/ids/panels/Loading.h"
#include "game/ids/panels/World.h"
#include "services/ads/SDKUI.h"

namespace game {
static bool isIslandCovered()
{
    const UIMgr& panels = UIMgr::S();
    return panels.openDialogCount() > 0 || !panels.FindPanel(Panels::GamingPanel) ||
           panels.FindPanel(Panels::GuideTalkPanel) || panels.FindPanel(Panels::CrossPanel) ||
           panels.FindPanel(Panels::LogoPanel);
}

PlayerAttention::Turn::Turn(Show show) : m_show(show)
{
    s_turns.insert(std::ranges::upper_bound(s_turns, show, {}, &Turn::m_show), this);
}

bool PlayerAttention::Turn::isGranted() const
{
    return s_turns.front() == this && !GameCamMgr::S().isCamMoved() && !isIslandCovered();
}

bool PlayerAttention::isOnIsland() { return !isTaken() && GameCamMgr::S().isWithPlayer() && !isIslandCovered(); }
bool PlayerAttention::isFree() { return isOnIsland() && isMainScreenOnTop() && !isMenuOpen(); }

bool PlayerAttention::isMenuOpen()
{
    const auto screen = UIMgr::S().FindPanel(Panels::GamingPanel);
    return screen && screen->object().Child("m_Menu")->Find<PopupMenu>()->isOpen();
}

engine::Wait PlayerAttention::FreeFor(float seconds)
{
    return engine::Until([seconds, begin = Clock::unscaled()]() mutable {
        if (!isFree())
            begin = Clock::unscaled();
        return Clock::unscaled() - begin >= double(seconds);
    });
}

bool PlayerAttention::isMainScreenOnTop()
{
    const std::vector<int> overlays{int(Panels::WorldNormalUIPanel), int(Panels::WorldTopUIPanel),
                                    int(EngineUI::FloatMessagePanel), int(EngineUI::TipPanel),
                                    int(SDKUI::AdBannerPanel)};
    return UIMgr::S().FindTopPanel(overlays, false) == int(Panels::GamingPanel);
}
} // namespace game
