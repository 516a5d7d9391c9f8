#include "engine/render/MeshCut.h"

#include "engine/render/MeshRenderer.h"
#include "engine/render/MeshScene.h"

namespace engine {
// Registers the renderer again, since its meshes now need another shader program.
static void ShowAnew(const SceneObject& object)
{
    const Ref<MeshRenderer> renderer = object.Find<MeshRenderer>();
    if (!renderer || !renderer->isEnabled())
        return;
    renderer->SetEnabled(false);
    renderer->SetEnabled(true);
}

void MeshCut::OnEnable() { ShowAnew(object()); }
void MeshCut::OnDisable() { ShowAnew(object()); }

void MeshCut::SetPlane(Vec4 plane)
{
    if (std::exchange(m_plane, plane) == plane || !isActive())
        return;
    if (const Ref<MeshRenderer> renderer = object().Find<MeshRenderer>(); renderer && renderer->card())
        MeshScene::Refresh(*renderer, *renderer->card());
}

void MeshLook::OnEnable() { ShowAnew(object()); }
void MeshLook::OnDisable() { ShowAnew(object()); }

void MeshLook::SetSurface(std::optional<Surface> surface)
{
    if (std::exchange(m_surface, surface) != surface && isActive())
        ShowAnew(object());
}
} // namespace engine
