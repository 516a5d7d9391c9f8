#include "engine/render/ModelsAhead.h"

#include <algorithm>

#include "engine/platform/Window.h"
#include "engine/render/MeshGroup.h"
#include "engine/render/MeshRenderer.h"

namespace engine {
ModelsAhead::ModelsAhead(const SceneObject& original)
{
    if (Window::isOpen())
        Collect(original);
}

ModelsAhead::~ModelsAhead() = default;

// Skips inactive objects, which may never be shown.
void ModelsAhead::Collect(const SceneObject& object)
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

bool ModelsAhead::BringNext()
{
    if (m_models.empty())
        return false;
    m_cards.push_back(CardModel::Of(m_models.back()));
    m_models.pop_back();
    return true;
}
} // namespace engine
