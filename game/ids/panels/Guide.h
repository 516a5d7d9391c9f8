#pragma once
#include "framework/ui/UIDefine.h"
#include "game/ids/Ids.h"
#include "game/ids/panels/Declare.h"

// The tutorial's.
namespace game::Panels {
PANEL(GuideTalkPanel, std::string, int, int, float); // text, speaker, title of a tip, height
// Text, how far below the top, the building or the upgrade that he saves for, the page that it speaks of.
PANEL(GuideWordPanel, std::string, std::optional<float>, std::optional<BuildingId>, std::optional<UpgradeId>,
      std::optional<int>);
PANEL(GuideHumanPanel, Vec3, std::string, std::optional<bool>); // place, text, is the world dimmed
PANEL(GuideJoystickPanel);
PANEL(CircleMaskPanel, Run<int>, Ref<SceneObject>, std::optional<MaskShape>); // as the HighlightMaskPanel
} // namespace game::Panels
