#pragma once
#include <functional>
#include <vector>

#include "engine/render/MeshGroup.h"

namespace engine {
// All visible meshes. Static ones are touched only when they move; moving ones are checked in each frame. After a while
// without movement, a mesh is reported to the lighting, which makes it static once it has time to draw the shadow, so
// that no mesh is ever without one. Static meshes that leave their place are reported, too.
struct MeshScene {
    struct Change {
        Vec3 middle;
        float radius;
        bool hasLeft = false;        // a static mesh, together with its old shadow
        bool hasValidDepths = false; // the shadow map's depths there are still valid
    };

    static void Add(MeshRenderer& renderer, GpuModel& model, SceneObject* carrier); // a figure that carries it, or null
    static void Remove(MeshRenderer& renderer, GpuModel& model);
    static void Refresh(MeshRenderer& renderer, GpuModel& model); // after a change of its tint or offset

    static void Update();                     // once a frame, before any drawing
    static int revision();                    // changes whenever static meshes change
    static std::vector<Change> TakeChanges(); // to static meshes, since the last call
    // Makes all meshes in this area static, except for those that have moved recently.
    static void MakeQuietStatic(Vec3 middle, float radius);

    static const std::vector<MeshGroup*>& groups(); // sorted by surface: those that hide others come first
    static void Register(GpuModel& model);          // for GpuModel
    static void Unregister(GpuModel& model);
    static void ShowShadows(GpuModel& model); // after its mesh was loaded late
};
} // namespace engine
