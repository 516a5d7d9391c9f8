#include "game/ui/GameUi.h"

#include "framework/ui/UIMgr.h"
#include "game/core/StartSteps.h"
#include "game/core/UIID.h"
#include "game/ui/AdLabel.h"
#include "game/ui/BonusPanel.h"
#include "game/ui/BoostPanels.h"
#include "game/ui/CrossPanel.h"
#include "game/ui/GamingPanel.h"
#include "game/ui/GamingPropertyItem.h"
#include "game/ui/HireEmpPanel.h"
#include "game/ui/LevelUpPanel.h"
#include "game/ui/LoadingPanel.h"
#include "game/ui/LogoPanel.h"
#include "game/ui/MapLevelPanel.h"
#include "game/ui/OfflinePanel.h"
#include "game/ui/RedpointListener.h"
#include "game/ui/SettingPanel.h"
#include "game/ui/UpgradeBubbles.h"
#include "game/ui/UpgradePanel.h"
#include "game/ui/WorldBubble.h"
#include "game/ui/WorldNormalUIPanel.h"
#include "game/ui/WorldTopUIPanel.h"

namespace game {
void RegisterGameUiTypes()
{
    using Components = engine::Classes<Component>;
    Components::Add<GamingPanel, GamingPanel_Boost, GamingPanel_Gem, GamingPanel_Level, GamingPropertyItem,
                    GamingZoomingItem, PackItemCounter>();
    Components::Add<CrossPanel, LoadingPanel, LogoPanel, SettingPanel>();
    Components::Add<MapLevelConfirmPanel, MapLevelPanel, MapLevelPanelItem>();
    Components::Add<AdLabel, HireEmpPanel, UpgradePanel, UpgradePanelItem, UpgradePanelMgrInfo>();
    Components::Add<FactoryUpBubble, NewUpgradeBubble, UpgradeEntry, WorldBubble, WorldNormalUIPanel,
                    WorldTopUIPanel>();
    RegisterShopTypes();
    Components::Add<BigMoneyPanel, BonusGuidePanel, BonusPanel, LevelUpPanel, OfflinePanel, QuickenPanel>();
    RedpointListener::RegisterAll();
    StartSteps::Set(StartStep::WorldSigns, [] {
        UIMgr::S().OpenTopPanel(UIID::WorldTopUIPanel);
        UIMgr::S().OpenPanel(UIID::WorldNormalUIPanel);
    });
}
} // namespace game
