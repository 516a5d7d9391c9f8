#include "game/ui/GamingPropertyItem.h"

#include "engine/tween/Tween.h"
#include "game/core/LongToShortHelper.h"

namespace game {
void GamingPropertyItem::SetValue(std::int64_t value) { m_TxtVal->SetText(LongToShortHelper::Long2ShortStr(value)); }

void GamingPropertyItem::DoTxtAnim()
{
    for (SceneObject* const part : {&m_ImgIcon->object(), &m_TxtVal->object()}) {
        engine::FinishTweens(part);
        engine::PunchScale(part, Vec3(0.2f), 0.3f, 1);
    }
}

void GamingPropertyItem::OnFrame(float)
{
    constexpr int PAUSE = 16;
    if (++m_DoUpdateCount <= PAUSE || !m_DoUpdateAnim)
        return;
    m_DoUpdateAnim = false;
    m_DoUpdateCount = 0;
    DoTxtAnim();
}
} // namespace game
