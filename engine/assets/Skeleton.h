#pragma once
#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/assets/Clip.h"
#include "engine/base/Math.h"

namespace engine {
// The upper three rows of a matrix that moves a figure's corners from rest to the current pose of a joint, as shaders
// read it: global pose of the joint × Joint::inverseBind, in the space of the figure's own object.
struct JointMatrix {
    std::array<Vec4, 3> rows;
};

inline JointMatrix ToJointMatrix(const Mat4& matrix)
{
    const Mat4 rows = glm::transpose(matrix);
    return {{rows[0], rows[1], rows[2]}};
}

// The joints of a figure, parents first. All figures share one skeleton and one set of clips: joint i of the skeleton
// is track i of each clip.
class Skeleton {
public:
    struct Joint {
        std::string name;
        int parent = -1;
        JointPose rest;
        Mat4 inverseBind{1}; // from the figure's space at rest to the joint's own
    };
    std::vector<Joint> joints;

    int find(std::string_view name) const;               // -1: none
    std::vector<int> Below(std::string_view name) const; // the joint and all its descendants, for masks
};

// Moves a figure's joints: an additional base class for a component on the figure's object or above it. Rendering calls
// it once per frame, only for visible figures, and reads one matrix per joint.
class PoseSource {
public:
    virtual const std::vector<JointMatrix>& Palette() = 0;
protected:
    ~PoseSource() = default;
};

// Loaded by the name of a figure, such as "player".
template <> struct AssetKind<Skeleton> {
    static std::unique_ptr<Skeleton> Load(std::string_view name);
};
} // namespace engine
