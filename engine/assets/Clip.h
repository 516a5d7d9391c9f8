#pragma once
#include <algorithm>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/base/Callback.h"
#include "engine/base/Math.h"

namespace engine {
// A joint or node against its parent.
struct JointPose {
    Vec3 position{0};
    Quat rotation = NO_TURN;
    Vec3 scale{1};

    // Becomes what lies between two others, 0 to 1, the short way round. It isn't returned: copying numbers that have
    // only just been written costs more than working them out.
    void SetBetween(const JointPose& from, const JointPose& to, float share)
    {
        const Quat near = glm::dot(from.rotation, to.rotation) < 0 ? -to.rotation : to.rotation;
        position = glm::mix(from.position, to.position, share);
        rotation = glm::normalize(from.rotation * (1 - share) + near * share);
        scale = glm::mix(from.scale, to.scale, share);
    }
};

inline Mat4 PlaceIn(const Mat4& space, const JointPose& pose)
{
    return PlaceIn(space, pose.position, pose.rotation, pose.scale);
}

struct ClipEvent {
    float time = 0; // share of the clip, 0 to 1
    Callback<> call;
};

// A movement of figures or of a model's nodes. "walk" belongs to all figures, "Machine_Iron2/Clip" to one model.
class Clip {
public:
    static constexpr float RATE = 30; // keys a second; the last one stands at the clip's end

    struct Track {
        std::string node;            // the joint's or node's name
        std::vector<JointPose> keys; // a single one if it holds still

        JointPose At(float share) const // 0 to 1 of the clip
        {
            JointPose pose;
            Read(share, pose);
            return pose;
        }

        void Read(float share, JointPose& pose) const
        {
            if (keys.size() < 2) {
                pose = keys.empty() ? JointPose() : keys.front();
                return;
            }
            const float place = std::clamp(share, 0.0f, 1.0f) * float(keys.size() - 1);
            const std::size_t first = std::min(std::size_t(place), keys.size() - 2);
            pose.SetBetween(keys[first], keys[first + 1], place - float(first));
        }
    };

    float seconds = 0;
    bool loops = false;
    std::vector<float> eventTimes; // shares of the clip
    std::vector<Track> tracks;     // for figures one for each joint of the skeleton, in its order

    std::vector<ClipEvent> events() const; // nobody listens to them yet
};

template <> struct AssetKind<Clip> {
    static std::unique_ptr<Clip> Load(std::string_view name); // opens no model
};
} // namespace engine
