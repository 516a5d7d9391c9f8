/*
 * Queues draw calls for one target and executes them in two parallel steps. Add copies a call and
 * Split cuts it into chunks of limited size; Finish then has MakeTriangles prepare the chunks and
 * DrawTile draw the tiles from them. Chunks point to the copied calls and into the arena, so
 * Finish empties all of them together.
 */
#include "engine/softgl/Pass.h"

#include <algorithm>
#include <utility>

#include "engine/base/ThreadPool.h"

namespace engine::softgl {
namespace {
constexpr int MAX_TRIANGLES = 40'000; // waiting to be drawn
constexpr int PIECE = 1'500;          // triangles that one thread works on at a time
} // namespace

Box Box::clippedTo(const Box& other) const
{
    return {std::max(left, other.left), std::max(bottom, other.bottom), std::min(right, other.right),
            std::min(top, other.top)};
}

Box Target::box() const
{
    const Surface* const surface = colour ? colour : depth;
    return surface ? Box{0, 0, surface->width(), surface->height()} : Box{};
}

ShaderInstance::ShaderInstance(const Stage& stage) : m_lines(stage.size / sizeof(Line) + 8) { stage.make(data()); }

std::byte* Arena::AllocateBytes(std::size_t size)
{
    constexpr std::size_t MINIMUM = 256 << 10, ALIGNMENT = 64;
    size = (size + ALIGNMENT - 1) / ALIGNMENT * ALIGNMENT;
    const std::scoped_lock lock(m_mutex);
    while (m_block < m_blocks.size() && m_used + size > m_blocks[m_block].size)
        ++m_block, m_used = 0;
    if (m_block == m_blocks.size())
        m_blocks.push_back(
            {std::make_unique_for_overwrite<std::byte[]>(std::max(size, MINIMUM)), std::max(size, MINIMUM)});
    std::byte* const taken = m_blocks[m_block].bytes.get() + m_used;
    m_used += size;
    return taken;
}

// Keeps the blocks for the next pass, which will overwrite what was handed out before.
void Arena::Clear() { m_block = m_used = 0; }

void Pass::SetTarget(const Target& target)
{
    if (target == m_target)
        return;
    // The waiting calls belong to the old target, so they must run before it is replaced.
    Finish();
    m_target = target;
}

void Pass::Add(const DrawCall& call)
{
    // Also ensures at least one triangle, as Split divides by their number.
    if (call.count < 3 || call.instances < 1)
        return;
    // Chunks point to the call, so its address must not change when m_calls grows.
    m_calls.push_back(std::make_unique<DrawCall>(call));
    Split(*m_calls.back());
    if (m_triangles > MAX_TRIANGLES)
        Finish();
}

void Pass::Split(const DrawCall& call)
{
    // Instances of small meshes share a chunk: 12 triangles put 1500 / 12 = 125 instances
    // together. A mesh of 2000 triangles is cut into 1500 and 500 for each instance.
    const int triangles = call.count / 3, together = std::max(1, PIECE / triangles);
    for (int instance = 0; instance < call.instances; instance += together)
        for (int first = 0; first < triangles; first += PIECE) {
            const int count = std::min(PIECE, triangles - first),
                      instances = std::min(together, call.instances - instance);
            m_chunks.push_back({.call = &call,
                                .first = call.first + first * 3,
                                .count = count * 3,
                                .instance = instance,
                                .instances = instances});
            m_triangles += count * instances;
        }
}

void Pass::Finish()
{
    if (m_calls.empty())
        return;
    const Box box = m_target.box();
    // Rounds up, so 1920 x 1080 pixels give 30 x 17 tiles.
    const Grid grid{(box.right + Grid::TILE - 1) / Grid::TILE, (box.top + Grid::TILE - 1) / Grid::TILE};
    ThreadPool::ParallelFor(int(m_chunks.size()),
                            [&](int i) { MakeTriangles(m_chunks[std::size_t(i)], grid, m_target, m_arena); });
    // A tile may need triangles from all chunks, so the loop above must have ended.
    ThreadPool::ParallelFor(grid.tiles(), [&](int tile) { DrawTile(tile, grid, m_target, m_chunks); });
    m_arena.Clear();
    m_chunks.clear();
    m_calls.clear();
    m_triangles = 0;
}
} // namespace engine::softgl
