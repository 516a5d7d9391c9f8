#pragma once
#include <optional>
#include <vector>

#include "engine/render/MeshScene.h"

namespace engine {
// Where the light of still things has to be worked out anew: one circle after the other, so that no frame takes long. What
// has come to rest keeps moving in the eyes of the light until its circle is taken. Nothing here draws.
class LightQueue {
public:
    using Change = MeshScene::Change;
    struct View { // what is looked at
        Vec3 middle{0};
        float width = 40;
    };
    struct Region { // all that stands still in one place, such as an island
        Vec3 low{0}, high{0};
        float ground = 0;
        bool covers(Vec3 point) const
        {
            return point.x > low.x && point.x < high.x && point.z > low.z && point.z < high.z && point.y > low.y - 60 &&
                   point.y < high.y + 60;
        }
    };

    bool Follow(const std::vector<Change>& news, const View& view); // true: another region, begin it before you take
    Change Begin(const View& view); // the part in view, to be worked out at once; the rest waits for its turn
    void BeginHidden(const View& view);
    std::optional<Change> Take(const View& view);       // in each frame; none while the last one is young
    std::optional<Change> TakeHidden(const View& view); // none: all that this view shows is done

    const Region& region() const { return m_region; }
private:
    Change PartIn(const View& view) const;
    Change TakeNext(const View& view);
    void PlanRest(const Change& done);

    Region m_region;
    std::vector<Change> m_changes; // that wait for their turn
    int m_framesToRest = 0;
};
} // namespace engine
