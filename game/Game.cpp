#include "game/Game.h"

#include "engine/scene/Template.h"
#include "framework/core/AppConfig.h"
#include "framework/core/Core.h"
#include "framework/data/Data.h"
#include "framework/data/DataRecord.h"
#include "framework/ui/FrameworkUi.h"
#include "game/battle/Battle.h"
#include "game/characters/Characters.h"
#include "game/core/ApplicationMgr.h"
#include "game/core/FarmMgr.h"
#include "game/core/GameCore.h"
#include "game/guidance/Guidance.h"
#include "game/production/Production.h"
#include "game/ui/GameUi.h"
#include "game/world/World.h"
#include "services/Services.h"

namespace game {
// Its end opens much of the game, so all guides count as finished.
static void SkipTutorial()
{
    constexpr int GUIDES = 9;
    AppConfig::S().m_IsGuideActive = false;
    for (int guide = 1; guide <= GUIDES; ++guide)
        DataRecord::S().SetBool(Format("guide_{0}", guide), true);
    DataRecord::S().Save();
}

void RegisterGame()
{
    RegisterCoreTypes();
    RegisterDataTypes();
    RegisterFrameworkUiTypes();
    RegisterServiceTypes();
    RegisterGameCoreTypes();
    RegisterCharacterTypes();
    RegisterProductionTypes();
    RegisterWorldTypes();
    RegisterGameUiTypes();
    RegisterBattleTypes();
    RegisterGuidanceTypes();
}

std::vector<std::string> ShownFirst() { return FarmMgr::ShownFirst(); }

void StartGame(const StartOptions& options)
{
    RegisterGame();
    if (options.skipsTutorial)
        SkipTutorial();
    Instantiate(engine::Assets::Load<engine::Template>("GameCamMgr")).KeepAcrossScenes();
    ApplicationMgr::S();
}
} // namespace game
