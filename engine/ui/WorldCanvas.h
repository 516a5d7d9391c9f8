#pragma once
#include "engine/render/FlatRenderer.h"

namespace engine {
// Draws a canvas that stands in the world among the sprites there, hidden by what is before it. Comes by itself.
class WorldCanvas : public FlatRenderer {
    COMPONENT(WorldCanvas, FlatRenderer)
public:
    void Draw(FlatBatch& batch) const override;
protected:
    void OnEnable() override { Show(); }
    void OnDisable() override { Hide(); }
};
} // namespace engine
