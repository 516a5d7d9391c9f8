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

// Shows what a character works and rides with, by the names of his parts: the tool that his work needs, which is golden
// while boats pay double, and his bike while he may ride, stands and has his hands free. With it he is quicker, turns in a
// bow and has his load on the carrier.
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
    bool m_IsBikeActive = false; // he may ride …
    bool m_isRiding = false;     // … and does
};
} // namespace game
