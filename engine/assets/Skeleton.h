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
// The upper three rows of a matrix that takes a figure's corners from rest to where a joint has them now, as the
// shaders read it: global pose of the joint × Joint::unbind, in the space of the figure's own object.
struct JointMatrix {
    std::array<Vec4, 3> rows;
};

inline JointMatrix ToJointMatrix(const Mat4& matrix)
{
    const Mat4 rows = glm::transpose(matrix);
    return {{rows[0], rows[1], rows[2]}};
}

// The joints of a figure, parents first. All figures of the game share one skeleton and one set of clips: joint i of
// the one is track i of the others.
class Skeleton {
public:
    struct Joint {
        std::string name;
        int parent = -1;
        JointPose rest;
        Mat4 unbind{1}; // from the figure's space at rest into the joint's own
    };
    std::vector<Joint> joints;

    int find(std::string_view name) const;               // -1: none
    std::vector<int> Below(std::string_view name) const; // the joint and all that hang on it, for masks
};

// Whatever moves a figure's joints: a second base of a component on the figure's object or above it. Drawing asks once
// a frame, and only for figures in view; it reads one matrix for each joint.
class Poser {
public:
    virtual const std::vector<JointMatrix>& Palette() = 0;
protected:
    ~Poser() = default;
};

// By a figure's name, such as "player".
template <> struct AssetKind<Skeleton> {
    static std::unique_ptr<Skeleton> Load(std::string_view name);
};
} // namespace engine
