#pragma once
#include <vector>

#include "engine/assets/Picture.h"
#include "engine/render/FlatRenderer.h"

namespace engine {
// A horizontal band through points of the world, such as the path to the next task. Its picture repeats along the path
// and moves at `speed`. `shine` is its opacity where objects hide it.
class LineRenderer : public FlatRenderer {
    COMPONENT(LineRenderer, FlatRenderer, width, color, picture, speed, shine)
public:
    void SetPoints(std::vector<Vec3> points) { m_points = std::move(points); }
    void Clear() { m_points.clear(); }
    const std::vector<Vec3>& points() const { return m_points; }
    void SetColor(Color newColor) { color = newColor; }
    void Draw(FlatBatch& batch) const override;
    bool isEmpty() const override { return m_points.size() < 2; }
protected:
    void OnEnable() override { Show(); }
    void OnDisable() override { Hide(); }
private:
    void AddSegments(FlatBatch& batch, Color shade) const;

    float width = 0.4f, speed = 0; // units; units a second
    float shine = 0;
    Color color{1};
    Asset<Picture> picture; // none: plain
    std::vector<Vec3> m_points;
    mutable std::shared_ptr<const Texture> m_texture;
};
} // namespace engine
