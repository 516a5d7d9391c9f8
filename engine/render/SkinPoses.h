#pragma once
#include <vector>

#include "engine/assets/Skeleton.h"
#include "engine/render/Texture.h"

namespace engine {
// The joint matrices of all figures in view, one row per figure, so that one call can draw many of them.
class SkinPoses {
public:
    void Clear() { m_palettes.clear(); }
    int Add(const std::vector<JointMatrix>* palette); // returns its row; null: rest pose. Must exist until Upload
    void Upload();
private:
    std::vector<const std::vector<JointMatrix>*> m_palettes;
    std::vector<JointMatrix> m_rows;
    std::size_t m_joints = 1; // joints per row, as many as the largest skeleton has
    Texture m_texture;
};
} // namespace engine
