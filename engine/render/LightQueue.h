#pragma once
#include <optional>
#include <vector>

#include "engine/render/MeshScene.h"

namespace engine {
// Areas where the light and shadows of static objects must be computed again, one circle at a time, so that every
// frame stays short. An object that has come to rest is still lit as a moving one until its circle is taken.
class LightQueue {
public:
    using Change = MeshScene::Change;
    struct View { // area that the camera sees
        Vec3 middle{0};
        float width = 40;
    };
    struct Region { // bounds of all static objects of a place, such as an island
        Vec3 low{0}, high{0};
        float ground = 0;
        bool covers(Vec3 point) const
        {
            return point.x > low.x && point.x < high.x && point.z > low.z && point.z < high.z && point.y > low.y - 60 &&
                   point.y < high.y + 60;
        }
    };

    // True if this begins a new region: call Begin or BeginHidden next.
    bool AddChanges(const std::vector<Change>& changes, const View& view);
    Change Begin(const View& view); // returns the part in view, to be computed at once; queues the rest
    void BeginHidden(const View& view);
    std::optional<Change> Take(const View& view);       // once a frame; none shortly after the last one
    std::optional<Change> TakeHidden(const View& view); // none: everything in this view is done

    const Region& region() const { return m_region; }
private:
    Change PartIn(const View& view) const;
    Change TakeNext(const View& view);
    void ScheduleUpdate(const Change& done);

    Region m_region;
    std::vector<Change> m_changes; // waiting
    int m_framesToUpdate = 0;
};
} // namespace engine
