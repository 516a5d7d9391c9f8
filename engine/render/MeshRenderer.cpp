#include "engine/render/MeshRenderer.h"

#include "engine/platform/Window.h"
#include "engine/render/MeshModifiers.h"
#include "engine/render/MeshScene.h"

namespace engine {
MeshRenderer::~MeshRenderer() { Unregister(); }

void MeshRenderer::OnEnable() { Register(); }
void MeshRenderer::OnDisable() { Unregister(); }

void MeshRenderer::Register()
{
    Unregister();
    if (!isActive() || !model || !Window::isOpen())
        return;
    const Ref<ClipPlane> cut = object().Find<ClipPlane>();
    const Ref<SurfaceOverride> look = object().Find<SurfaceOverride>();
    m_gpuModel =
        GpuModel::Of(model, {cut && cut->isActive(), look && look->isActive() ? look->surface() : std::nullopt});
    m_pose = nullptr;
    for (const SceneObject* above = &object(); above && !m_pose; above = above->parent().get())
        for (const auto& component : above->components())
            if (PoseSource* const poser = dynamic_cast<PoseSource*>(component.get()); poser && !m_pose) {
                m_pose = poser;
                m_poser = *component;
            }
    MeshScene::Add(*this, *m_gpuModel, m_poser ? &m_poser->object() : nullptr);
}

void MeshRenderer::Unregister()
{
    if (m_gpuModel)
        MeshScene::Remove(*this, *m_gpuModel);
    m_gpuModel = nullptr;
}

void MeshRenderer::SetModel(const Asset<Model>& newModel, std::string_view newNode)
{
    if (model == newModel && node == newNode)
        return;
    model = newModel;
    node = newNode;
    Register();
}

template <class T> void MeshRenderer::Change(T& look, const T& next)
{
    if (std::exchange(look, next) != next && m_gpuModel)
        MeshScene::Refresh(*this, *m_gpuModel);
}

void MeshRenderer::SetTint(Color color) { Change(tint, color); }
void MeshRenderer::SetTextureOffset(Vec2 texture) { Change(offset, texture); }
void MeshRenderer::SetFeet(Vec3 place) { Change(m_feet, place); }

const std::vector<JointMatrix>* MeshRenderer::Palette() const { return m_poser ? &m_pose->Palette() : nullptr; }
} // namespace engine
