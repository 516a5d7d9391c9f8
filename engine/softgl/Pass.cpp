#include "engine/softgl/Pass.h"

#include <algorithm>
#include <utility>

#include "engine/base/ThreadPool.h"

namespace engine::softgl {
namespace {
constexpr int MAX_TRIANGLES = 40'000; // that wait to be painted
constexpr int PIECE = 1'500;          // triangles that one thread works on at a time
} // namespace

Box Box::within(const Box& other) const
{
    return {std::max(left, other.left), std::max(bottom, other.bottom), std::min(right, other.right),
            std::min(top, other.top)};
}

Box Target::box() const
{
    const Surface* const any = colour ? colour : depth;
    return any ? Box{0, 0, any->width(), any->height()} : Box{};
}

Object::Object(const Stage& stage) : m_lines(stage.size / sizeof(Line) + 8) { stage.make(data()); }

std::byte* Heap::TakeBytes(std::size_t size)
{
    constexpr std::size_t MINIMUM = 256 << 10, UNIT = 64;
    size = (size + UNIT - 1) / UNIT * UNIT;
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

void Heap::Empty() { m_block = m_used = 0; }

void Pass::Aim(const Target& target)
{
    if (target == m_target)
        return;
    Finish();
    m_target = target;
}

void Pass::Add(const Draw& draw)
{
    if (draw.count < 3 || draw.instances < 1)
        return;
    m_draws.push_back(std::make_unique<Draw>(draw));
    Split(*m_draws.back());
    if (m_triangles > MAX_TRIANGLES)
        Finish();
}

void Pass::Split(const Draw& draw)
{
    const int triangles = draw.count / 3, together = std::max(1, PIECE / triangles);
    for (int instance = 0; instance < draw.instances; instance += together)
        for (int first = 0; first < triangles; first += PIECE) {
            const int count = std::min(PIECE, triangles - first),
                      instances = std::min(together, draw.instances - instance);
            m_chunks.push_back({.draw = &draw,
                                .first = draw.first + first * 3,
                                .count = count * 3,
                                .instance = instance,
                                .instances = instances});
            m_triangles += count * instances;
        }
}

void Pass::Finish()
{
    if (m_draws.empty())
        return;
    const Box box = m_target.box();
    const Grid grid{(box.right + Grid::TILE - 1) / Grid::TILE, (box.top + Grid::TILE - 1) / Grid::TILE};
    ThreadPool::ParallelFor(int(m_chunks.size()),
                            [&](int i) { MakeTriangles(m_chunks[std::size_t(i)], grid, m_target, m_heap); });
    ThreadPool::ParallelFor(grid.tiles(), [&](int tile) { PaintTile(tile, grid, m_target, m_chunks); });
    m_heap.Empty();
    m_chunks.clear();
    m_draws.clear();
    m_triangles = 0;
}
} // namespace engine::softgl
