#pragma once
#include <array>
#include <optional>

#include "engine/render/DrawList.h"
#include "engine/render/Render.h"
#include "engine/render/Shader.h"
#include "engine/render/Texture.h"

namespace engine {
// Inputs of a pass for all shader programs, in the layout of their uniform block.
struct PassInputs {
    Mat4 camera{1};
    Mat4 sunMap{1}; // from the world to the static shadow map, which repeats after 1
    Vec3 toSun{0, 1, 0};
    float seconds = 0;
    Vec4 floorMap{0};              // from world x and z to the maps from above: scale, offset
    Vec4 movingMap{0, 0, 1, 1};    // the moving shadow map within the static one: corner, how many times finer
    Vec2 unit{0};                  // size of a world unit in the static map
    float ground = 0;              // height of the ground
    float clouds = 0;              // cloud cover: 0 none, 1 rain
    Vec4 staticLimits{0, 0, 1, 1}; // valid range of the static map: low corner, high corner
};

// Texture units of the world's textures. The first four are left to flat things.
enum class TextureUnit {
    Joints = 4,
    Still,
    Moving,
    StillSoft,
    MovingSoft,
    FloorLight,
    Depths,
    Casters,
    Heights,
    GroundColours,
    Caustics
};

// Draws lists of meshes, each with the shader program for its surface.
class MeshPainter {
public:
    enum class Pass { Picture, Shadow, Floor };

    explicit MeshPainter(Quality quality);
    MeshPainter(const MeshPainter&) = delete;
    MeshPainter& operator=(const MeshPainter&) = delete;

    void SetInputs(const PassInputs& inputs);
    void Draw(const DrawList& list, Pass pass);

    Quality quality() const { return m_quality; }
    static std::string withInputs(std::initializer_list<std::string_view> texts); // for programs that use PassInputs
    static void Prepare(const Shader& shader);                                    // connects their inputs and textures

    int calls = 0, instances = 0, triangles = 0; // of Pass::Picture, since the start of the frame
private:
    const Shader* ShaderFor(const MeshGroup& group, Pass pass);

    Quality m_quality;
    Shader m_solid, m_skin, m_ground, m_water, m_belt, m_flat, m_depth, m_skinDepth;
    std::optional<Shader> m_cut; // created when first needed
    GlObject m_inputs{GlObject::Kind::Buffer};
};
} // namespace engine
