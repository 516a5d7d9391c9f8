#include "game/ui/GameUi.h"

#include "game/ui/CrossPanel.h"
#include "game/ui/GamingPanel.h"
#include "game/ui/GamingPropertyItem.h"
#include "game/ui/LoadingPanel.h"
#include "game/ui/LogoPanel.h"
#include "game/ui/SettingPanel.h"

namespace game {
void RegisterGameUiTypes() { engine::Classes<Component>::Add<CrossPanel, GamingPanel, GamingPropertyItem, LoadingPanel, LogoPanel, SettingPanel>(); }
} // namespace game
