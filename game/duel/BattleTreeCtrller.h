#pragma once
#include <string>
#include <vector>

#include "engine/assets/Model.h"
#include "framework/Engine.h"

namespace game {
// The visible rock of one of the two opponents. It wears down in four steps.
class BattleTreeCtrller : public Component {
    COMPONENT(BattleTreeCtrller, Component, m_ObjStand, m_Looks, m_EffShakeName, m_EffPieceName, m_EffFallName)
public:
    int looks() const { return int(m_Looks.size()); }
    void SetLook(int look);
    int DoOnChop(float share); // share: what is left of it; returns how many steps broke off
private:
    Ref<SceneObject> m_ObjStand; // its children are the steps, the whole rock first
    std::vector<Asset<engine::Model>> m_Looks;
    std::string m_EffShakeName, m_EffPieceName, m_EffFallName;
    int m_step = 0;
};
} // namespace game
