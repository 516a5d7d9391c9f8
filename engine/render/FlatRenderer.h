#pragma once
#include <array>
#include <memory>
#include <vector>

#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Camera;

// Collects flat pieces in the world for one camera and draws them, in one call what shares a texture.
class FlatBatch {
public:
    void Begin(const Camera& camera);
    // Corners: lower left, lower right, upper right, upper left; texels run from the upper left (0, 0).
    void Add(const std::array<Vec3, 4>& corners, const std::shared_ptr<const Texture>& texture, Color color,
             Vec2 from = {0, 0}, Vec2 to = {1, 1});
    void SetHidden(bool isHidden) { m_isHidden = isHidden; } // what comes next, by nearer things; at first it is
    void Draw();                                             // what has been added since
    static void Prepare();                                   // ahead of the first one
    static void Free();                                      // before the window closes

    Vec3 right() const { return m_right; } // of the picture, for what turns to the camera
    Vec3 up() const { return m_up; }
    int calls = 0; // since the frame's start
private:
    struct Vertex {
        Vec3 at;
        Vec2 texel;
        std::array<std::uint8_t, 4> color;
    };
    struct Part {
        std::shared_ptr<const Texture> texture;
        bool isHidden;
        std::size_t first; // corner
    };

    std::vector<Vertex> m_vertices;
    std::vector<Part> m_parts;
    bool m_isHidden = true;
    Mat4 m_toClip{1};
    Vec3 m_right{1, 0, 0}, m_up{0, 1, 0};
};

// The base of sprites, lines and particles: flat things in the world that share one order with canvases.
class FlatRenderer : public Component {
    COMPONENT(FlatRenderer, Component, order)
public:
    ~FlatRenderer() override;

    int sortingOrder() const { return order; }
    void SetSortingOrder(int newOrder) { order = newOrder; }
    virtual void Draw(FlatBatch& batch) const = 0;
    virtual bool isEmpty() const { return false; }

    // What a camera sees, the lowest order first and then the farthest.
    static std::vector<const FlatRenderer*> SeenBy(const Camera& camera);
protected:
    // Listed while it has something to show.
    void Show();
    void Hide();
private:
    int order = 0;
    bool m_isShown = false;
};
} // namespace engine
