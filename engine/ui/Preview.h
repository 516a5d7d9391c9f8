#pragma once
#include <string_view>

#include "engine/scene/SceneObject.h"

namespace engine {
// Opens one template on a canvas of its own, with the values of its file and without what the game would make of it: to
// look at a panel without playing. Absent, with a log line, when there is none.
Ref<SceneObject> PreviewPanel(std::string_view name);
void ShowSamples(); // of all templates that are loaded from now on
bool hasSamples();

// Leaves components of these kinds alone, before they begin: the others would ask for the running game.
template <class... Kind> void KeepOnly(SceneObject& view)
{
    for (const Ref<Component>& part : view.FindAllBelow<Component>())
        if (!(dynamic_cast<const Kind*>(&*part) || ...))
            part->Destroy();
}
} // namespace engine
