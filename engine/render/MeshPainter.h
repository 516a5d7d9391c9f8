#pragma once
#include <array>
#include <optional>

#include "engine/render/DrawList.h"
#include "engine/render/Render.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

namespace engine {
// What all programs know of a pass, as the shaders read it.
struct PassInputs {
    Mat4 camera{1};
    Mat4 sunMap{1}; // a place in the world to the map of still shadows, which repeats after 1
    Vec3 toSun{0, 1, 0};
    float seconds = 0;
    Vec4 plot{0};          // x and z to the pictures from above: scale, start
    Vec4 near{0, 0, 1, 1}; // where the map of moving shadows lies in the still one: corner, how much finer
    Vec2 unit{0};          // a unit of length in the still map
    float ground = 0;      // its height
    float clouds = 0;      // before the sun: 0 none, 1 rain
    Vec4 rim{0, 0, 1, 1};  // the first and the last place of the still map
};

// Texture units of the world's pictures. The first ones are left to flat things.
enum class Unit {
    Joints = 4,
    Still,
    Moving,
    StillSoft,
    MovingSoft,
    FloorLight,
    Depths,
    Casters,
    Heights,
    FloorSeen,
    Ripples
};

// Draws lists of meshes with the programs that fit their surfaces.
class MeshPainter {
public:
    enum class Pass { Picture, Shadow, Floor };

    explicit MeshPainter(Quality quality);
    MeshPainter(const MeshPainter&) = delete;
    MeshPainter& operator=(const MeshPainter&) = delete;

    void SetInputs(const PassInputs& inputs);
    void Draw(const DrawList& list, Pass pass);

    Quality quality() const { return m_quality; }
    static std::string InputsAnd(std::initializer_list<std::string_view> texts); // of programs that know them
    static void Prepare(const Shader& shader);                                   // gives it the inputs and the pictures

    int calls = 0, instances = 0, triangles = 0; // of pictures, so far
private:
    const Shader* ShaderFor(const MeshGroup& group, Pass pass);

    Quality m_quality;
    Shader m_solid, m_skin, m_ground, m_water, m_belt, m_flat, m_depth, m_skinDepth;
    std::optional<Shader> m_cut; // made for the first one
    CardId m_inputs{CardId::Kind::Buffer};
};
} // namespace engine
