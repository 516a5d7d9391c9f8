#pragma once
#include <vector>

#include "engine/assets/Skeleton.h"
#include "engine/render/Texture.h"

namespace engine {
// The joint matrices of all figures in view, a row for each: so that one call draws many of them.
class SkinPoses {
public:
    static constexpr int JOINTS = 64; // at most

    void Clear() { m_rows.clear(); }
    int Add(const std::vector<JointMatrix>* palette); // the number of its row; null: at rest
    void Upload();
private:
    static constexpr std::size_t WIDTH = JOINTS * 3;

    std::vector<Vec4> m_rows;
    Texture m_texture;
};
} // namespace engine
