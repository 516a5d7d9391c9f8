#pragma once
#include "engine/render/FlatRenderer.h"

namespace engine {
// Draws a canvas in the world, sorted with the sprites there and hidden by nearer objects. Canvas adds it by itself.
class WorldCanvas : public FlatRenderer {
    COMPONENT(WorldCanvas, FlatRenderer)
public:
    void Draw(FlatBatch& batch) const override;
protected:
    void OnEnable() override { Show(); }
    void OnDisable() override { Hide(); }
};
} // namespace engine
