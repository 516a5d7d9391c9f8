#pragma once
#include "engine/render/MeshPainter.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/WorldView.h"

namespace engine {
// Whoever shines through what hides him, in his own colours: a small picture of him, drawn where the world is nearer.
class ShiningFigures {
public:
    static constexpr float NEARER = 0.4f; // units to the camera: what is closer before them still hides them

    explicit ShiningFigures(MeshPainter& painter);

    // Before the world is drawn, and after that but before they are drawn themselves. The window's size is in pixels.
    void Paint(const Camera& camera, const WorldView& view, PassInputs inputs, Vec2 window);
    void Draw(const Camera& camera, const WorldView& view) const;
private:
    MeshPainter& m_painter;
    Shader m_shader;
    RenderTarget m_picture;
    Vec2 m_corner{0}, m_pixels{1}; // what it covers of the window
    Vec2 m_part{1};                // of the picture that is in use: no more pixels than the window shows
};
} // namespace engine
