#pragma once
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/SkinPoses.h"
#include "engine/render/Sunlight.h"

namespace engine {
// The meshes that one camera sees. Still ones are looked through again only after the camera has gone a step.
class WorldView {
public:
    void Look(const Camera& camera, const Mat4& flatten); // flatten: as Sunlight tells it
    const DrawList& still() const { return m_still; }
    const DrawList& moving() const { return m_moving; }
    const DrawList& shining() const { return m_shining; } // move as well, and shine through what hides them
    Sunlight::Movers casters() const { return {&m_moving, &m_shining, &m_beside}; } // of moving shadows
    struct Room {
        Vec3 low{INFINITY}, high{-INFINITY};
    };
    const Room& shiningRoom() const { return m_shiningRoom; }          // that they take in the world
    const std::vector<Sunlight::Foot>& feet() const { return m_feet; } // of moving things with a shadow of their own
private:
    static constexpr float STEP = 0.25f, TURN = 0.999999f; // until still things are looked through again

    void LookThroughStill(const ViewVolume& volume, std::uint32_t layers);
    void LookThroughMoving(const ViewVolume& volume, const Mat4& flatten, std::uint32_t layers, std::uint32_t shining);

    DrawList m_still, m_moving, m_shining;
    DrawList m_beside; // they move outside the picture, and their shadows reach into it
    Room m_shiningRoom;
    std::vector<Sunlight::Foot> m_feet;
    SkinPoses m_poses;
    Vec3 m_seenFrom{1e9f};
    Quat m_seenAlong = NO_TURN;
    Mat4 m_projection{0};
    std::uint32_t m_layers = 0;
    int m_edition = -1;
};
} // namespace engine
