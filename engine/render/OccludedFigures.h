#pragma once
#include "engine/render/MeshPainter.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/VisibleMeshes.h"

namespace engine {
// Keeps the figures in Camera::shining visible behind obstacles, in their own colours. Paints them into a small
// texture, and draws that where the world is nearer.
class OccludedFigures {
public:
    static constexpr float NEARER = 0.4f; // units towards the camera; obstacles within this distance still hide them

    explicit OccludedFigures(MeshPainter& painter);

    // Call Paint before the world is drawn, and Draw after it, but before the figures. The window's size is in pixels.
    void Paint(const Camera& camera, const VisibleMeshes& view, PassInputs inputs, Vec2 window);
    void Draw(const Camera& camera, const VisibleMeshes& view) const;
private:
    MeshPainter& m_painter;
    Shader m_shader;
    RenderTarget m_picture;
    Vec2 m_corner{0}, m_pixels{1}; // area of the window that it covers
    Vec2 m_part{1};                // used fraction of the texture; never more pixels than the window shows
};
} // namespace engine
