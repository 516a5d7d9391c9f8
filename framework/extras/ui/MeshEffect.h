#pragma once
#include "engine/ui/Graphic.h"
#include "framework/Engine.h"

namespace game {
// Changes the look of the image or text on its object while it is enabled.
class MeshEffect : public Component, public engine::MeshModifier {
protected:
    void OnEnable() override { Redraw(); }
    void OnDisable() override { Redraw(); }
    void Redraw() const
    {
        if (const Ref<engine::Graphic> picture = object().Find<engine::Graphic>())
            picture->Redraw();
    }
};
} // namespace game
