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
// The pose of a joint or node, relative to its parent.
struct JointPose {
    Vec3 position{0};
    Quat rotation = NO_ROTATION;
    Vec3 scale{1};

    // Interpolates between two poses with a share from 0 to 1, rotating the shorter way. It doesn't return the result,
    // since copying freshly written numbers costs more than computing them.
    void SetBetween(const JointPose& from, const JointPose& to, float share)
    {
        const Quat near = glm::dot(from.rotation, to.rotation) < 0 ? -to.rotation : to.rotation;
        position = glm::mix(from.position, to.position, share);
        rotation = glm::normalize(from.rotation * (1 - share) + near * share);
        scale = glm::mix(from.scale, to.scale, share);
    }
};

inline Mat4 childMatrix(const Mat4& space, const JointPose& pose)
{
    return childMatrix(space, pose.position, pose.rotation, pose.scale);
}

struct ClipEvent {
    float time = 0; // share of the clip, 0 to 1
    Callback<> call;
};

// An animation of figures or of a model's nodes. "walk" fits all figures, "Machine_Iron2/Clip" a single model.
class Clip {
public:
    static constexpr float RATE = 30; // keys per second; the last one is at the clip's end

    struct Track {
        std::string node;            // the joint's or node's name
        std::vector<JointPose> keys; // a single one if it doesn't move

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
    std::vector<float> eventTimes; // shares of the clip, 0 to 1
    std::vector<Track> tracks;     // of figures: one per joint of the skeleton, in the same order

    std::vector<ClipEvent> events() const; // without callbacks
};

template <> struct AssetKind<Clip> {
    static std::unique_ptr<Clip> Load(std::string_view name); // doesn't load the model
};
} // namespace engine
