#pragma once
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
};
JointPose Blend(const JointPose& from, const JointPose& to, float share); // 0 to 1, the short way round
Mat4 ToMatrix(const JointPose& pose);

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

        JointPose At(float share) const; // 0 to 1 of the clip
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
