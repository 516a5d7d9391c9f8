#pragma once
#include "game/roles/RoleComponent.h"
#include "game/roles/RoleFSMComponent.h"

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

// Shows the tool or vehicle a character uses, found by the names of child objects. Tools are golden while boats pay
// double. The bike is shown while riding is allowed, and the character is neither sitting nor working. It makes the
// character faster but slower to turn, and carries the load.
class RoleToolbagComponent : public RoleComponent {
public:
    void InitComponent(EntityMonoBase& owner) override;
    void DoStart() override;
private:
    void OnRoleEnterState(RoleStateEnum state);
    void OnRoleActiveRide(bool isActive);
    void OnRoleChangeState(bool isWholeBody, RoleStateEnum state);
    void ShowToolByType(ToolTypeEnum shown);
    void CheckBike();
    void SetBasicToolBuffState() const;

    RoleStateEnum m_RoleWorkState = RoleStateEnum::Idle;
    bool m_isSitting = false;
    bool m_IsBikeActive = false; // riding is allowed …
    bool m_isRiding = false;     // … and the character is riding
};
} // namespace game
