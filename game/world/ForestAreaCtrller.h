#pragma once
#include <vector>

#include "game/world/TreeCtrller.h"

namespace game {
// Trees or rocks that give the same raw material.
class ForestAreaCtrller : public Component {
    COMPONENT(ForestAreaCtrller, Component, m_PropType)
public:
    const std::vector<Ref<TreeCtrller>>& trees() const { return m_LstTrees; }
protected:
    void OnStart() override;
private:
    int m_PropType = 0; // ItemTypeEnum
    std::vector<Ref<TreeCtrller>> m_LstTrees;
};
} // namespace game
