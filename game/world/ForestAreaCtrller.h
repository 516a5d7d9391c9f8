#pragma once
#include <vector>

#include "game/world/TreeCtrller.h"

namespace game {
// Trees or rocks that give the same raw material.
class ForestAreaCtrller : public Component {
    COMPONENT(ForestAreaCtrller, Component, m_PropType, m_TransIn)
public:
    const std::vector<Ref<TreeCtrller>>& trees() const { return m_LstTrees; }
    Ref<SceneObject> TransIn() const { return m_TransIn; } // where one comes in
protected:
    void OnStart() override;
private:
    int m_PropType = 0; // ItemTypeEnum
    Ref<SceneObject> m_TransIn;
    std::vector<Ref<TreeCtrller>> m_LstTrees;
};
} // namespace game
