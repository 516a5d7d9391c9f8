#include "game/start/UIDataModule.h"

#include <algorithm>

#include "framework/ui/UIDataTable.h"
#include "framework/ui/UIDefine.h"
#include "game/ids/UIID.h"

namespace game {
// Panels that open often. They are kept and reused instead of destroyed when closed.
constexpr UIID KEPT[] = {UIID::CrossPanel,         UIID::WorldNormalUIPanel, UIID::WorldTopUIPanel,
                         UIID::GamingPanel,        UIID::MapPanel,           UIID::GuideWordPanel,
                         UIID::UnLockProcessPanel, UIID::LevelUpPanel,       UIID::GuideMissionPanel};

template <class E> static void Add(E panel, bool isKept = false)
{
    UIDataTable::AddPanelData(panel, std::string(engine::EnumName(panel)), true, isKept);
}

void UIDataModule::RegisterStaticPanel()
{
    Add(UIID::LogoPanel);
    Add(UIID::LoadingPanel);
}

void UIDataModule::RegisterPanels()
{
    for (int id = 0; id < int(UIID::Count); ++id)
        if (const UIID panel{id}; !UIDataTable::Get(id) && panel != UIID::WorldUIPanel) // there is no WorldUIPanel
            Add(panel, std::ranges::count(KEPT, panel) > 0);
    for (const EngineUI panel :
         {EngineUI::GuideHandPanel, EngineUI::RatePanel, EngineUI::HighlightMaskPanel, EngineUI::MsgBoxPanel})
        Add(panel);
    for (const EngineUI panel :
         {EngineUI::FloatMessagePanel, EngineUI::MaskPanel, EngineUI::ColorFadeTransition, EngineUI::PelNativePanel})
        Add(panel, true);
    UIDataTable::AddPanelData(EngineUI::LightMessagePanel, "FloatMessagePanel", true, 1);
}
} // namespace game
