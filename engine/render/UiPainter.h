#pragma once
#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Rect.h"
#include "engine/render/Atlas.h"

namespace engine {
// A quad with part of a picture, or a glyph. Corners: lower left, lower right, upper right, upper left.
struct FlatQuad {
    std::array<Vec2, 4> corners;
    AtlasRegion place;
    Color color{1};
    bool isTinted = true; // false: takes only the opacity of the mesh's colour
};

struct FlatMesh {
    std::vector<FlatQuad> quads;
    std::shared_ptr<const Texture> texture; // instead of the shared atlas pages
    std::uint64_t revision = 0;             // unique per mesh content; 0: may change at any time

    void Add(const Rect& rect, const AtlasRegion& place, Color color = Color(1), bool isTinted = true);
};

// Draws flat meshes from one buffer. Successive ones with the same texture, material and canvas share a draw call.
// Vertices are computed again only if something has changed since the last frame.
class UiPainter {
public:
    using Inputs = std::map<std::string, Vec3>;

    // Adds a material: GLSL with `vec4 Effect(vec4 color, vec2 at)`, where `at` is a point of the canvas. Its inputs
    // are vec3 uniforms.
    static void AddMaterial(std::string name, std::string effect);
    static bool hasMaterial(const std::string& name);

    void BeginFrame();
    void SetCanvas(const Mat4& toClip); // for everything added from now on
    void Add(const FlatMesh& mesh, const Affine& place, Color color, const Rect& clip, const std::string& material,
             const Inputs& inputs);
    void Paint();          // draws everything, in the order of adding
    static void Begin();   // when the window has opened: starts compiling the default program
    static void Prepare(); // waits until that is compiled
    static void Free();    // before the window closes

    int calls = 0; // draw calls since the start of the frame
private:
    struct Vertex {
        Vec2 at;
        std::array<std::uint16_t, 2> texel;
        std::array<std::uint8_t, 4> color;
        std::array<std::int16_t, 4> clip; // quarters of a unit
        float page;
    };
    struct PlacedMesh { // inputs of a mesh's vertices, and where those are stored
        std::uint64_t revision = 0;
        Affine place;
        Color color{1};
        Rect clip;
        std::size_t first = 0; // index of its first quad

        bool operator==(const PlacedMesh&) const = default;
    };
    struct Batch {
        std::size_t first = 0, count = 0; // quads, counted from the last Paint
        int canvas = 0;
        std::shared_ptr<const Texture> texture;
        std::string material;
        Inputs inputs;
    };
    void Write(const FlatMesh& mesh, const PlacedMesh& placed); // writes its vertices
    void Draw(const Batch& batch) const;

    std::vector<Vertex> m_vertices; // kept from frame to frame
    std::vector<PlacedMesh> m_meshes;
    std::size_t m_added = 0, m_quads = 0, m_painted = 0; // in this frame: meshes, their quads, quads already painted
    std::vector<Batch> m_batches;
    std::vector<Mat4> m_canvases;
};
} // namespace engine
