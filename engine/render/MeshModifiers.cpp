#include "engine/render/MeshModifiers.h"

#include "engine/render/MeshRenderer.h"
#include "engine/render/MeshScene.h"

namespace engine {
// Registers the renderer again, since its meshes now need another shader program.
static void RegisterAgain(const SceneObject& object)
{
    const Ref<MeshRenderer> renderer = object.Find<MeshRenderer>();
    if (!renderer || !renderer->isEnabled())
        return;
    renderer->SetEnabled(false);
    renderer->SetEnabled(true);
}

void ClipPlane::OnEnable() { RegisterAgain(object()); }
void ClipPlane::OnDisable() { RegisterAgain(object()); }

void ClipPlane::SetPlane(Vec4 plane)
{
    if (std::exchange(m_plane, plane) == plane || !isActive())
        return;
    if (const Ref<MeshRenderer> renderer = object().Find<MeshRenderer>(); renderer && renderer->gpuModel())
        MeshScene::Refresh(*renderer, *renderer->gpuModel());
}

void SurfaceOverride::OnEnable() { RegisterAgain(object()); }
void SurfaceOverride::OnDisable() { RegisterAgain(object()); }

void SurfaceOverride::SetSurface(std::optional<Surface> surface)
{
    if (std::exchange(m_surface, surface) != surface && isActive())
        RegisterAgain(object());
}
} // namespace engine
