#pragma once
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/assets/Model.h"
#include "engine/render/GlObject.h"
#include "engine/render/MeshInstance.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class MeshRenderer;

// One part of a model, as shown by one renderer.
struct MeshEntry {
    struct BoundingSphere {
        Vec3 middle{0};
        float radius = 0;
    };
    MeshRenderer* owner = nullptr;
    Ref<SceneObject> carrier; // the figure that carries it
    BoundingSphere own;       // bounding sphere of the part, in its own space
    float step = 1;           // scale of its packed vertex positions
    bool hasInner = false;
    Mat4 inner{1}; // transform of the part within the shown model
    MeshInstance instance;
    Vec3 middle{0}; // bounding sphere in the world
    float radius = 0;
    int quietFrames = -1; // frames since it last moved; below 0: new
    std::uint8_t layer = 0, carrierLayer = 0;

    bool UpdateTransform(); // updates it to its owner's transform; true if that has changed
};

class GpuModel;

// Options for drawing a model.
struct MeshStyle {
    bool isCut = false;             // clipped by a plane
    std::optional<Surface> surface; // instead of the model's own; figures keep theirs

    bool operator<(const MeshStyle& other) const
    {
        return std::pair(isCut, surface) < std::pair(other.isCut, other.surface);
    }
};

// All instances of the same model part, drawn in one call.
struct MeshGroup {
    const ModelPart* part = nullptr;
    GpuModel* gpuModel = nullptr; // owner of the part
    unsigned array = 0;           // the vertex array of its model
    Surface surface{};            // how it is drawn
    bool isCut = false;           // each instance is clipped by its own plane
    std::vector<MeshEntry> still, moving;

    bool isGround() const { return surface == Surface::Ground || surface == Surface::Water; }
};

// A model's vertices on the graphics card, shared by all renderers that show the model and freed with the last of them.
class GpuModel {
public:
    GpuModel(const Asset<Model>& model, MeshStyle style);
    ~GpuModel();
    GpuModel(const GpuModel&) = delete;
    GpuModel& operator=(const GpuModel&) = delete;

    static std::shared_ptr<GpuModel> Of(const Asset<Model>& model, MeshStyle style = {});

    const Model& model() const { return *m_model; }
    std::vector<MeshGroup>& groups() { return m_groups; }

    // False while a browser is still loading the mesh. If `isSeen`, the mesh is then loaded before others.
    bool isDrawable(bool isSeen);
private:
    void Fill();

    Asset<Model> m_model;
    std::vector<MeshGroup> m_groups;
    bool m_isFilled = false, m_isMissed = false;
    std::shared_ptr<void> m_awaiting; // owner of the callback for its mesh
    GlObject m_array{GlObject::Kind::VertexArray}, m_vertices{GlObject::Kind::Buffer},
        m_indices{GlObject::Kind::Buffer};
};
} // namespace engine
