#include "game/start/Game.h"

#include "engine/scene/Template.h"
#include "framework/core/AppConfig.h"
#include "framework/core/Core.h"
#include "framework/data/Data.h"
#include "framework/extras/Extras.h"
#include "framework/ui/FrameworkUi.h"
#include "game/buildings/FarmMgr.h"
#include "game/duel/Battle.h"
#include "game/entities/GameCamMgr.h"
#include "game/entities/ParticleCtrller.h"
#include "game/extras/GameExtras.h"
#include "game/guests/Guests.h"
#include "game/people/Characters.h"
#include "game/production/Production.h"
#include "game/start/GameUi.h"
#include "game/start/InputModule.h"
#include "game/start/Start.h"
#include "game/start/WorldLoader.h"
#include "game/trade/WorldTypes.h"
#include "game/tutorial/Guidance.h"
#include "services/Services.h"

namespace game {
static void RegisterStartTypes()
{
    engine::Classes<Component>::Add<ApplicationMgr, FarmMgr, GameCamMgr, GameMgr, GameplayMgr, InputModule,
                                    ParticleCtrller, StartProcessModule, TableModule, WorldLoader>();
}

void RegisterGame()
{
    RegisterCoreTypes();
    RegisterDataTypes();
    RegisterFrameworkUiTypes();
    RegisterExtrasTypes();
    RegisterServiceTypes();
    RegisterStartTypes();
    RegisterCharacterTypes();
    RegisterProductionTypes();
    RegisterWorldTypes();
    RegisterGuestTypes();
    RegisterGameExtrasTypes();
    RegisterGameUiTypes();
    RegisterBattleTypes();
    RegisterGuidanceTypes();
}

std::vector<std::string> startupTemplates() { return WorldLoader::startupTemplates(); }

void StartGame(const StartOptions& options)
{
    RegisterGame();
    Instantiate(engine::Assets::Load<engine::Template>("GameCamMgr")).KeepAcrossScenes();
    ApplicationMgr::S();
    StartProcessModule::skipsTutorial = options.skipsTutorial;
    StartProcessModule::contentStamp = options.contentStamp;
    if (options.skipsTutorial)
        AppConfig::S().m_IsGuideActive = false;
}
} // namespace game
