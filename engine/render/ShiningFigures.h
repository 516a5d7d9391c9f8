#pragma once
#include "engine/render/MeshPainter.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/WorldView.h"

namespace engine {
// Whoever shines through what hides him, in his own colours: a small picture of him, drawn where the world is nearer.
class ShiningFigures {
public:
    explicit ShiningFigures(MeshPainter& painter);

    // Before the world is drawn, and after that but before they are drawn themselves.
    void Paint(const Camera& camera, const WorldView& view, PassInputs inputs);
    void Draw(const Camera& camera, const WorldView& view, Vec2 window) const; // its size in pixels
private:
    MeshPainter& m_painter;
    Shader m_shader;
    RenderTarget m_picture;
    Vec2 m_begin{0}, m_size{1}; // of the picture in the camera's
};
} // namespace engine
