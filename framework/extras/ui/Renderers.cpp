#include "framework/extras/ui/Renderers.h"

#include "engine/render/MeshModifiers.h"
#include "engine/render/UiPainter.h"
#include "engine/ui/Graphic.h"
#include "framework/core/Log.h"

namespace game {
using engine::Surface;

static std::optional<Surface> SurfaceOf(const std::string& name) // none for skinned figures: their bones draw them
{
    const std::optional<Surface> surface = engine::EnumValue<Surface>(name);
    return surface == Surface::Skin ? std::nullopt : surface;
}

bool ShaderFinder::FindShader(const std::string& name)
{
    return SurfaceOf(name) || engine::UiPainter::hasMaterial(name);
}

bool ShaderFinder::FindShaderByFileName(const std::string& name)
{
    const bool exists = FindShader(name);
    if (!exists)
        Log::e("Not Find Shader:{0}", name);
    return exists;
}

void ShaderFinder::SetShaderRecursively(SceneObject& object, const std::string& name)
{
    if (!FindShaderByFileName(name))
        return;
    if (const std::optional<Surface> surface = SurfaceOf(name)) {
        for (const Ref<engine::MeshRenderer>& model : object.FindAllBelow<engine::MeshRenderer>())
            model->object().FindOrAdd<engine::SurfaceOverride>().SetSurface(surface);
    } else {
        for (const Ref<engine::Graphic>& flat : object.FindAllBelow<engine::Graphic>())
            flat->SetMaterial(name);
    }
}

// Assets::Load would return a placeholder for a missing asset.
template <class T> static Asset<T> LoadKnown(std::string_view name)
{
    return engine::Pack::FindAll(name).empty() ? nullptr : engine::Assets::Load<T>(name);
}

void AsyncSpriteRenderer::Load(std::string_view sprite)
{
    const Asset<engine::Sprite> next = LoadKnown<engine::Sprite>(sprite);
    if (const Ref<engine::SpriteRenderer> renderer = object().Find<engine::SpriteRenderer>(); renderer && next)
        renderer->SetSprite(next);
}

void MeshUpdater::SetMesh(std::string_view model, std::string_view mesh)
{
    const Asset<engine::Model> next = LoadKnown<engine::Model>(model);
    if (next && (mesh.empty() || next->find(mesh)))
        object().FindOrAdd<engine::MeshRenderer>().SetModel(next, mesh);
}

void MeshUpdater::SetMaterial(std::string_view name)
{
    MeshMaterial material;
    if (const auto text = engine::Pack::Read(engine::Pack::Find(name, ".json")))
        engine::ReadJson(*text, material);
    if (const Ref<engine::MeshRenderer> renderer = object().Find<engine::MeshRenderer>()) {
        renderer->SetTint(material.tint);
        renderer->SetTextureOffset(material.offset);
    }
}
} // namespace game
