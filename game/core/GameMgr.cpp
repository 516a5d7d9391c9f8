#include "game/core/GameMgr.h"

#include "engine/platform/Settings.h"
#include "engine/platform/Window.h"
#include "framework/ui/UIMgr.h"
#include "game/core/Define.h"
#include "game/core/GameplayMgr.h"
#include "game/core/StartProcessModule.h"
#include "game/core/StartSteps.h"
#include "game/core/UIDataModule.h"
#include "game/core/UIID.h"
#include "services/sdk/DataAnalysisMgr.h"

namespace game {
using engine::Settings, engine::Window;

void GameMgr::OnActorAwake()
{
    UIDataModule::RegisterStaticPanel(); // the logo opens before there are tables
    UIMgr::S().OpenTopPanel(UIID::LogoPanel, {Run<const Args&>(this, &GameMgr::TryStartGameplay)});
}

void GameMgr::OnActorStart() { AddMonoCom<StartProcessModule>().SetFinishListener({this, &GameMgr::TryStartGameplay}); }

void GameMgr::TryStartGameplay()
{
    if (++m_GameplayInitSchedule != 2)
        return;
    StartSteps::Run(StartStep::AdServices);
    DataAnalysisMgr::S().PushStartApp();
    GameplayMgr::S().InitGameplay();
}

void GameMgr::InitGameMgr()
{
    screenHWRatio = float(Window::height()) / float(Window::width());
    if (isLongScreen())
        AppropriateLongScreen();
}

// Cameras and speakers of long screens sit in their upper edge.
void GameMgr::AppropriateLongScreen() const
{
    const Ref<engine::RectTransform> root = UIMgr::S().uiRoot().panelRoot();
    root->SetOffsets(root->offsetMin(), {root->offsetMax().x, -float(Define::LONG_SCREEN_OFFSET_TOP)});
}

float GameMgr::GetScreenScaledRatio() const { return std::max(1.0f, screenHWRatio / (16.0f / 9)); }

void GameMgr::StartGuide()
{
    if (Settings::Int("IsGuide") == 0)
        StartSteps::Run(StartStep::Guide);
}
} // namespace game
