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
// A piece of a picture, or a letter, on four corners: lower left, lower right, upper right, upper left.
struct FlatQuad {
    std::array<Vec2, 4> corners;
    AtlasPlace place;
    Color color{1};
    bool isTinted = true; // false: keeps its own colour whatever the whole has
};

struct FlatMesh {
    std::vector<FlatQuad> quads;
    std::shared_ptr<const Texture> texture; // instead of the shared pages
    std::uint64_t edition = 0;              // no other mesh has it; 0: may change at any time

    void Add(const Rect& rect, const AtlasPlace& place, Color color = Color(1), bool isTinted = true);
};

// Draws flat things: all of them from one buffer, and in one call what shares texture, material and canvas. What looks
// as it did in the last frame isn't worked out again.
class UiPainter {
public:
    using Inputs = std::map<std::string, Vec3>;
    static constexpr Rect EVERYWHERE{Vec2(-8000), Vec2(8000)};

    // A way to draw, by name: GLSL with `vec4 Effect(vec4 color, vec2 at)`, at being a point of the canvas. Its inputs
    // are vec3 uniforms.
    static void AddMaterial(std::string name, std::string effect);
    static bool hasMaterial(const std::string& name);

    void BeginFrame();
    void SetCanvas(const Mat4& toClip); // of all that is added from now on
    void Add(const FlatMesh& mesh, const Affine& place, Color color, const Rect& clip, const std::string& material,
             const Inputs& inputs);
    void Paint();          // all, in the order of adding
    static void Begin();   // when the window has opened: the driver builds what nearly everybody draws with, …
    static void Prepare(); // … and has finished
    static void Free();    // before the window closes

    int calls = 0; // since the frame's start: for whoever counts
private:
    struct Vertex {
        Vec2 at;
        std::array<std::uint16_t, 2> texel;
        std::array<std::uint8_t, 4> color;
        std::array<std::int16_t, 4> clip; // quarters of a unit
        float page;
    };
    struct Piece { // what the corners of a mesh were made from, and where they lie
        std::uint64_t edition = 0;
        Affine place;
        Color color{1};
        Rect clip;
        std::size_t first = 0; // quad

        bool operator==(const Piece&) const = default;
    };
    struct Batch {
        std::size_t first = 0, count = 0; // quads, from the last Paint on
        int canvas = 0;
        std::shared_ptr<const Texture> texture;
        std::string material;
        Inputs inputs;
    };
    void Write(const FlatMesh& mesh, const Piece& piece); // its corners
    void Draw(const Batch& batch) const;

    std::vector<Vertex> m_vertices; // stay from frame to frame
    std::vector<Piece> m_pieces;
    std::size_t m_added = 0, m_quads = 0, m_painted = 0; // in this frame: pieces, their quads, and those on the screen
    std::vector<Batch> m_batches;
    std::vector<Mat4> m_canvases;
};
} // namespace engine
