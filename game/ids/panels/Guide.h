#pragma once
#include "framework/ui/UIDefine.h"
#include "game/ids/Ids.h"
#include "game/ids/panels/Declare.h"

// The tutorial.
namespace game::Panels {
PANEL(GuideTalkPanel, std::string, int, int, float); // text, speaker, title of a tip, height
// Text, distance from the top, the building or upgrade to save for, the page that the text refers to.
PANEL(GuideWordPanel, std::string, std::optional<float>, std::optional<BuildingId>, std::optional<UpgradeId>,
      std::optional<int>);
PANEL(GuideHumanPanel, Vec3, std::string, std::optional<bool>); // place, text, whether the world is dimmed
PANEL(GuideJoystickPanel);
PANEL(CircleMaskPanel, Run<int>, Ref<SceneObject>, std::optional<MaskShape>); // same as HighlightMaskPanel
} // namespace game::Panels
