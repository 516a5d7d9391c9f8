#include "engine/render/ModelPreloader.h"

#include <algorithm>

#include "engine/platform/Window.h"
#include "engine/render/MeshGroup.h"
#include "engine/render/MeshRenderer.h"

namespace engine {
ModelPreloader::ModelPreloader(const SceneObject& original)
{
    if (Window::isOpen())
        Collect(original);
}

ModelPreloader::~ModelPreloader() = default;

// Skips inactive objects, which may never be shown.
void ModelPreloader::Collect(const SceneObject& object)
{
    if (!object.isActive())
        return;
    if (const Ref<MeshRenderer> renderer = object.Find<MeshRenderer>())
        if (const Asset<Model>& model = renderer->shown();
            model && std::ranges::find(m_models, model) == m_models.end())
            m_models.push_back(model);
    for (int i = 0; i < object.childCount(); ++i)
        Collect(object.child(i));
}

bool ModelPreloader::UploadNext()
{
    if (m_models.empty())
        return false;
    m_gpuModels.push_back(GpuModel::Of(m_models.back()));
    m_models.pop_back();
    return true;
}
} // namespace engine
