#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/assets/Skeleton.h"
#include "engine/base/Math.h"

namespace engine {
// A vertex in 16 bytes. It contains its colour from the palette, so that models need no textures.
struct MeshVertex {
    std::array<std::int16_t, 3> place{}; // times ModelPart::step
    std::int16_t extra = 0;              // skin: share of the second joint; belt: u; water: distance to the shore
    std::array<std::int8_t, 3> normal{}; // water: direction to the shore instead
    std::uint8_t joint = 0;              // skin: the first joint
    std::array<std::uint8_t, 3> color{}; // square root of the linear value
    std::uint8_t more = 0;               // skin: the second joint; belt: v
};

struct Mesh {
    std::vector<MeshVertex> vertices;
    std::vector<std::uint32_t> indices;
};

enum class Surface : std::uint8_t {
    Solid,
    Leaf,   // seen from both sides
    Skin,   // moved by joints
    Ground, // flat; its shadows are computed once
    Water,
    Belt // moving stripes
};

struct ModelPart {
    Surface surface = Surface::Solid;
    int node = 0;
    std::uint32_t first = 0, count = 0; // indices
    float step = 1;                     // of MeshVertex::place, in units
    Vec3 middle{0};                     // in the node's space, like the next two
    Vec3 reach{0};                      // from there to the sides of the bounding box
    float radius = 0;
};

struct ModelNode {
    std::string name;
    int parent = -1; // -1: attached to the model itself
    JointPose pose;
};

// The nodes of a model, which are known without opening its file, and the parts to draw. Uses the game's axes.
struct Model {
    static constexpr float STEP = 1 / 1024.0f; // of most parts, and of all skins

    std::string name;
    std::vector<ModelNode> nodes; // parents first; without the joints of figures
    std::vector<ModelPart> parts;
    Skeleton skeleton;                // only of figures
    std::shared_ptr<const Mesh> mesh; // set if the model was read from a .glb file

    std::shared_ptr<const Mesh> ReadMesh() const; // never null: a broken mesh is replaced by the placeholder
    const ModelNode* find(std::string_view node) const;
    Mat4 RestMatrix(int node) const; // in the model

    static Model Placeholder(); // a red and white box, which is easy to notice
};

// A missing or broken model is logged and replaced by the placeholder.
template <> struct AssetKind<Model> {
    static std::unique_ptr<Model> Load(std::string_view name);
};
} // namespace engine
