#pragma once
#include <string_view>

#include "engine/scene/SceneObject.h"

namespace engine {
// Opens a template on a canvas of its own, with the values from its file and without the game's components, to view a
// panel without playing. Null, with a log line, if there is no such template.
Ref<SceneObject> PreviewPanel(std::string_view name);
void ShowSamples(); // in all templates loaded from now on
bool hasSamples();

// Removes all components but those of the given kinds before they start, since the others would need a running game.
template <class... Kind> void KeepOnly(SceneObject& view)
{
    for (const Ref<Component>& part : view.FindAllBelow<Component>())
        if (!(dynamic_cast<const Kind*>(&*part) || ...))
            part->Destroy();
}
} // namespace engine
