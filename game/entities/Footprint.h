#pragma once
#include <optional>

#include "framework/Engine.h"

namespace game {
// The ground below a vehicle. None drives into another one's, and the player doesn't walk into it.
class Footprint {
public:
    struct Size {
        float ahead, half, length; // metres: how far its middle lies before its origin, and half of what it measures
    };

    Footprint(SceneObject& vehicle, Size size);
    ~Footprint();
    Footprint(const Footprint&) = delete;
    Footprint& operator=(const Footprint&) = delete;

    // How it turns on its next metres: as it wants to, or else past whoever is in its way. Absent: it can't go on.
    std::optional<float> TurnPast(float metres, float turn) const;

    // For who walks: how he slides along and around them, and what leads him out of the one that has pushed him.
    static Vec3 StepPast(Vec3 place, Vec3 way);
    static Vec3 WayOut(Vec3 place); // 0: he stands in none
private:
    struct Box {
        Vec3 middle{0}, ahead{0};
        Size size;
    };

    bool mayBe(Vec3 place, float yaw) const; // nowhere deeper in another one than it is now
    Box BoxAt(Vec3 place, float yaw) const;
    static float Depth(const Box& one, const Box& other); // metres; 0 or less when they don't touch

    Ref<SceneObject> m_vehicle;
    Size m_size;
};
} // namespace game
