#pragma once
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/SkinPoses.h"
#include "engine/render/Sunlight.h"

namespace engine {
// The meshes that one camera sees. Static ones are culled again only after they or the camera have moved.
class VisibleMeshes {
public:
    void Cull(const Camera& camera, const Mat4& flatten); // flatten: from Sunlight::Flatten
    const DrawList& still() const { return m_still; }
    const DrawList& moving() const { return m_moving; }
    const DrawList& alwaysVisible() const { return m_alwaysVisible; } // moving ones that stay visible behind obstacles
    std::array<const DrawList*, 2> loads() const { return {&m_loads, &m_restingLoads}; } // carried goods; drawn last
    Sunlight::CasterLists casters() const                                                // of moving shadows
    {
        return {&m_moving, &m_alwaysVisible, &m_loads, &m_shadowsOnly};
    }
    struct Bounds {
        Vec3 low{INFINITY}, high{-INFINITY};
    };
    const Bounds& alwaysVisibleBounds() const { return m_alwaysVisibleBounds; } // in world space
    const std::vector<Sunlight::ShadowArea>& shadowAreas() const { return m_shadowAreas; }
private:
    static constexpr float STEP = 0.25f, TURN = 0.999999f; // camera movement before static meshes are culled again

    void CullStaticMeshes(const ViewFrustum& volume, std::uint32_t layers, std::uint32_t alwaysVisibleLayers);
    void CullMovingMeshes(const ViewFrustum& volume, const Mat4& flatten, std::uint32_t layers,
                          std::uint32_t alwaysVisibleLayers);

    DrawList m_still, m_moving, m_alwaysVisible, m_loads, m_restingLoads;
    DrawList m_shadowsOnly; // moving meshes out of view whose shadows are in view
    Bounds m_alwaysVisibleBounds;
    std::vector<Sunlight::ShadowArea> m_shadowAreas;
    SkinPoses m_poses;
    Vec3 m_seenFrom{1e9f};
    Quat m_seenAlong = NO_ROTATION;
    Mat4 m_projection{0};
    std::uint32_t m_layers = 0;
    int m_revision = -1;
};
} // namespace engine
