#include "framework/ui/UIRoot.h"

namespace game {
static constexpr int STEP = 10;
static constexpr float OFF_SCREEN_STEP = 1000;

int UIRoot::RequireNextPanelSortingOrder(PanelType type)
{
    switch (type) {
    case PanelType::Auto: return m_AutoPanelOrder += STEP;
    case PanelType::Top: return m_TopPanelOrder += STEP;
    default: return 0;
    }
}

void UIRoot::ReleasePanelSortingOrder(int index)
{
    if (index == m_AutoPanelOrder)
        m_AutoPanelOrder -= STEP;
    else if (index == m_TopPanelOrder)
        m_TopPanelOrder -= STEP;
}

Vec3 UIRoot::RequireNextFreePos()
{
    m_NextFreePos.y += OFF_SCREEN_STEP;
    return m_NextFreePos;
}

void UIRoot::ReleaseFreePos(Vec3 position)
{
    if (position.y == m_NextFreePos.y)
        m_NextFreePos.y -= OFF_SCREEN_STEP;
}
} // namespace game
