#include "game/world/ForestAreaCtrller.h"

namespace game {
void ForestAreaCtrller::OnStart()
{
    m_LstTrees = object().FindAllBelow<TreeCtrller>();
    for (const Ref<TreeCtrller>& tree : m_LstTrees)
        tree->SetType(m_PropType);
}
} // namespace game
