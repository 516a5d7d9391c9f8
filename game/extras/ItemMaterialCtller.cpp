#include "game/extras/ItemMaterialCtller.h"

#include "engine/render/MeshRenderer.h"

namespace game {
void ItemMaterialCtller::Switch(const Ref<ClippingPlane>& plane, float side)
{
    m_plane = plane;
    m_side = side;
    if (const auto mesh = object().FindBelow<engine::MeshRenderer>(); mesh && !m_cut)
        m_cut = mesh->object().FindOrAdd<engine::ClipPlane>();
    OnLateFrame(0);
}

void ItemMaterialCtller::OnLateFrame(float)
{
    if (!m_cut)
        return;
    if (m_plane)
        m_cut->SetPlane(m_plane->plane() * m_side);
    m_cut->SetEnabled(bool(m_plane));
}
} // namespace game
