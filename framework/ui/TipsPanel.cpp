#include "framework/ui/TipsPanel.h"

#include "engine/platform/Pointer.h"
#include "framework/ui/AbstractAnimPanel.h"
#include "framework/ui/UIMgr.h"

namespace game {
void TipsBehaviour::AddWhiteObject(Ref<SceneObject> inside)
{
    if (inside && std::ranges::find(m_WhiteObjectList, inside) == m_WhiteObjectList.end())
        m_WhiteObjectList.push_back(inside);
}

void TipsBehaviour::OnFrame(float)
{
    const engine::Pointer pointer = engine::Pointer::Get();
    if (pointer.isPressed)
        m_HasDown = CheckIsTouchInEmptyObject();
    if (pointer.isReleased && std::exchange(m_HasDown, false) && CheckIsTouchInEmptyObject())
        OnClickEmptyArea();
}

bool TipsBehaviour::CheckIsTouchInEmptyObject()
{
    std::erase_if(m_WhiteObjectList, [](const Ref<SceneObject>& inside) { return !inside; });
    const Vec2 screen = engine::Pointer::Get().position;
    for (const Ref<SceneObject>& inside : m_WhiteObjectList)
        if (const Ref<engine::HitTester> tester = inside->FindAbove<engine::HitTester>();
            tester && tester->Hits(screen, inside))
            return false;
    return true;
}

void TipsPanel::OnCreate()
{
    TipsBehaviour::OnCreate();
    m_Panel = object().Find<AbstractPanel>();
    Listen(Events::OnPanelUpdate, this, [this] { m_PanelEventFrame = Clock::frame(); });
}

void TipsPanel::OnClickEmptyArea()
{
    if (!m_Panel || !m_Panel->hasOpen() || m_PanelEventFrame == Clock::frame() ||
        m_Panel->lastOpenFrame() >= Clock::frame())
        return; // this tap opened it
    if (m_CheckOnlyTop && UIMgr::S().FindTopDialog() != m_Panel->uiID())
        return;
    if (m_Listener)
        m_Listener();
    else if (const auto animated = m_Panel.As<AbstractAnimPanel>(); animated && m_UseAnimHide)
        animated->HideSelfWithAnim();
    else
        m_Panel->CloseSelfPanel();
}
} // namespace game
