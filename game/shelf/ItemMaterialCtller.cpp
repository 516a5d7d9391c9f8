#include "game/shelf/ItemMaterialCtller.h"

#include <algorithm>
#include <cmath>

namespace game {
void ItemMaterialCtller::Switch(const Ref<ClippingPlane>& plane, float side)
{
    m_plane = plane;
    m_side = side;
    const Ref<engine::MeshRenderer> whole = object().Find<engine::MeshRenderer>();
    if (!whole)
        return;
    if (!m_cut) {
        m_cut = SceneObject::Create("cut", object());
        m_cut->Add<engine::MeshRenderer>().SetModel(whole->shown(), whole->shownNode());
    }
    whole->SetEnabled(!plane);
    m_cut->SetActive(bool(plane));
    OnLateFrame(0);
}

// Along that side of it which faces the plane.
void ItemMaterialCtller::OnLateFrame(float)
{
    if (!m_plane || !m_cut)
        return;
    const Vec3 hidden = glm::inverse(object().rotation()) * m_plane->object().forward() * m_side;
    const int axis = std::abs(hidden.x) > std::abs(hidden.z) ? 0 : 2;
    const float half = m_Half[axis] * object().localScale()[axis], beyond = m_side * m_plane->DistanceOf(position());
    const float seen = std::clamp((half - beyond) / (2 * half), 0.0f, 1.0f);
    Vec3 size(1), place(0);
    size[axis] = seen;
    place[axis] = -std::copysign(m_Half[axis] * (1 - seen), hidden[axis]);
    m_cut->SetLocalScale(size);
    m_cut->SetLocalPosition(place);
    m_cut->SetActive(seen > 0);
}
} // namespace game
