#pragma once
#include <cstddef>
#include <vector>

#include "engine/render/MeshGroup.h"

namespace engine {
// Meshes to draw, with one draw call per batch and all instances in one buffer.
class DrawList {
public:
    struct Batch {
        const MeshGroup* group;
        std::size_t first, count;
    };

    void Clear();
    void Add(const MeshGroup& group, const MeshInstance& instance)
    {
        if (m_batches.empty() || m_batches.back().group != &group)
            m_batches.push_back({&group, m_instances.size(), 0});
        ++m_batches.back().count;
        m_instances.push_back(instance);
    }
    void Upload();
    void BindInstances(const Batch& batch) const; // to the bound vertex array

    const std::vector<Batch>& batches() const { return m_batches; }
    const std::vector<MeshInstance>& instances() const { return m_instances; }
private:
    std::vector<Batch> m_batches;
    std::vector<MeshInstance> m_instances;
    GlObject m_buffer;
};
} // namespace engine
