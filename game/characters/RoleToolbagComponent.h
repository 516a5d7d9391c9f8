#pragma once
#include "game/core/EntityComponent.h"

namespace game {
enum class ToolTypeEnum {
    None,
    Tool_Rake,
    Tool_Pickaxe,
    Tool_Axe,
    Tool_Sickle,
    Tool_SeedBag,
    Tool_WaterCan,
    Tool_FishPole
};

// Puts the tool into a character's hand that his work needs. The tools lie in his hands all the time, by these names.
class RoleToolbagComponent : public EntityComponent {
public:
    void InitComponent(EntityMonoBase& owner) override;
private:
    void OnRoleEnterState(const Args& args);
    void ShowToolByType(ToolTypeEnum shown);
};
} // namespace game
