#pragma once
#include <array>
#include <memory>
#include <vector>

#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Camera;

// Collects flat quads in the world for one camera and draws them. Successive quads with the same texture share a call.
class FlatBatch {
public:
    void Begin(const Camera& camera);
    // Corners: lower left, lower right, upper right, upper left. `from` and `to` are texture coordinates; (0, 0) is the
    // upper left corner.
    void Add(const std::array<Vec3, 4>& corners, const std::shared_ptr<const Texture>& texture, Color color,
             Vec2 from = {0, 0}, Vec2 to = {1, 1});
    void SetHidden(bool isHidden) { m_isHidden = isHidden; } // whether nearer objects hide later quads; initially true
    void Draw();                                             // everything added since the last call
    static void Prepare();                                   // optional: creates the resources ahead of the first Draw
    static void Free();                                      // before the window closes

    Vec3 right() const { return m_right; } // axes of the view, for quads that face the camera
    Vec3 up() const { return m_up; }
    int calls = 0; // draw calls since the start of the frame
private:
    struct Vertex {
        Vec3 at;
        Vec2 texel;
        std::array<std::uint8_t, 4> color;
    };
    struct Part {
        std::shared_ptr<const Texture> texture;
        bool isHidden;
        std::size_t first; // vertex
    };

    std::vector<Vertex> m_vertices;
    std::vector<Part> m_parts;
    bool m_isHidden = true;
    Mat4 m_toClip{1};
    Vec3 m_right{1, 0, 0}, m_up{0, 1, 0};
};

// Base class of sprites, lines and particles: flat things in the world that are sorted together with canvases.
class FlatRenderer : public Component {
    COMPONENT(FlatRenderer, Component, order)
public:
    ~FlatRenderer() override;

    int sortingOrder() const { return order; }
    void SetSortingOrder(int newOrder) { order = newOrder; }
    virtual void Draw(FlatBatch& batch) const = 0;
    virtual bool isEmpty() const { return false; }

    // Everything that the camera sees, sorted by ascending order, then from far to near.
    static std::vector<const FlatRenderer*> VisibleTo(const Camera& camera);
protected:
    // Derived classes are drawn between Show and Hide.
    void Show();
    void Hide();
private:
    int order = 0;
    bool m_isShown = false;
};
} // namespace engine
