#include "engine/navigation/WalkMap.h"

#include <algorithm>
#include <atomic>
#include <cstring>
#include <future>
#include <set>
#include <stdexcept>
#include <thread>

#include <DetourNavMeshBuilder.h>
#include <Recast.h>

#include "engine/scene/Layers.h"

namespace engine {
namespace {
constexpr float CELL = 0.2f, STORY = 0.1f; // metres of the grid that the map is drawn on: sideways and upwards
constexpr int SQUARE = 160;                // cells along a square's side
constexpr int NODES = 4096;                // that one search may look at

template <class T, void (*Free)(T*)> struct Freed {
    void operator()(T* thing) const { Free(thing); }
};
using HeightField = std::unique_ptr<rcHeightfield, Freed<rcHeightfield, rcFreeHeightField>>;
using OpenField = std::unique_ptr<rcCompactHeightfield, Freed<rcCompactHeightfield, rcFreeCompactHeightfield>>;
using Contours = std::unique_ptr<rcContourSet, Freed<rcContourSet, rcFreeContourSet>>;
using Polygons = std::unique_ptr<rcPolyMesh, Freed<rcPolyMesh, rcFreePolyMesh>>;

void Demand(bool isDone)
{
    if (!isDone)
        throw std::runtime_error("the map for paths can't be drawn: its memory ran out");
}

int Cells(float metres, float cell) { return int(std::ceil(metres / cell - 1e-3f)); }

// The outline seen from above, in order.
std::vector<Vec3> Footprint(std::vector<Vec3> points)
{
    std::ranges::sort(points, [](Vec3 a, Vec3 b) { return a.x != b.x ? a.x < b.x : a.z < b.z; });
    std::vector<Vec3> outline;
    const auto add = [&outline](const Vec3& point, std::size_t kept) {
        const auto turnsRight = [&] {
            const Vec3 a = outline[outline.size() - 2], b = outline.back();
            return (b.x - a.x) * (point.z - a.z) - (b.z - a.z) * (point.x - a.x) <= 0;
        };
        while (outline.size() > kept && turnsRight())
            outline.pop_back();
        outline.push_back(point);
    };
    for (const Vec3& point : points)
        add(point, 1);
    const std::size_t half = outline.size();
    for (auto point = points.rbegin() + 1; point < points.rend(); ++point)
        add(*point, half);
    outline.pop_back();
    if (outline.size() != 2)
        return outline;
    const Vec3 a = outline[0], b = outline[1], aside = Vec3(a.z - b.z, 0, b.x - a.x) * 1e-3f; // an upright triangle
    return {a - aside, b - aside, b + aside, a + aside};
}
} // namespace

WalkMap::WalkMap(const ScanOptions& options)
    : m_options(options), m_ground(Layers::Mask(options.ground)), m_obstacles(Layers::Mask(options.obstacles)),
      m_surfaces(SolidShapes(m_ground | m_obstacles, m_obstacles & ~m_ground)), m_mesh(dtAllocNavMesh()),
      m_query(dtAllocNavMeshQuery())
{
    for (const SolidShape& surface : m_surfaces)
        if (m_ground >> surface.layer & 1)
            for (const Vec3& point : surface.points) {
                m_low = glm::min(m_low, point);
                m_high = glm::max(m_high, point);
            }
    if (!(m_low.x < m_high.x))
        m_low = m_high = Vec3(0);
    m_high.y += m_options.height + 1;
    m_columns = std::max(1, Cells(m_high.x - m_low.x, CELL * SQUARE));
    m_rows = std::max(1, Cells(m_high.z - m_low.z, CELL * SQUARE));

    dtNavMeshParams grid{};
    std::memcpy(grid.orig, &m_low.x, sizeof grid.orig);
    grid.tileWidth = grid.tileHeight = CELL * SQUARE;
    grid.maxTiles = m_columns * m_rows;
    grid.maxPolys = 1 << 12;
    Demand(dtStatusSucceed(m_mesh->init(&grid)) && dtStatusSucceed(m_query->init(m_mesh, NODES)));
}

WalkMap::~WalkMap()
{
    dtFreeNavMeshQuery(m_query);
    dtFreeNavMesh(m_mesh);
}

WalkMap::Square WalkMap::SquareAt(int number) const
{
    const float side = CELL * SQUARE;
    const int x = number % m_columns, z = number / m_columns;
    const Vec3 low(m_low.x + float(x) * side, m_low.y, m_low.z + float(z) * side);
    return {low, {low.x + side, m_high.y, low.z + side}, x, z};
}

void WalkMap::Add(const Drawn& drawn)
{
    if (drawn.data && dtStatusFailed(m_mesh->addTile(drawn.data, drawn.size, DT_TILE_FREE_DATA, 0, nullptr)))
        dtFree(drawn.data);
}

void WalkMap::Draw(int threads)
{
    CollectCuts();
    const int count = m_columns * m_rows;
    std::vector<Drawn> all{std::size_t(count)};
    std::atomic<int> next = 0;
    const auto draw = [&] {
        for (int i = next++; i < count; i = next++)
            all[std::size_t(i)] = DrawSquare(SquareAt(i));
    };
    std::vector<std::future<void>> helpers;
    for (int i = 1; i < std::min(count, threads); ++i)
        helpers.push_back(std::async(std::launch::async, draw));
    draw();
    for (std::future<void>& helper : helpers)
        helper.get();
    for (const Drawn& drawn : all)
        Add(drawn);
    NumberIslands();
}

std::uint16_t WalkMap::island(dtPolyRef polygon) const
{
    std::uint16_t flag = 0;
    m_mesh->getPolyFlags(polygon, &flag);
    return flag;
}

// What hangs together gets one flag, so that a search can ask for the nearest place that one can get to. The smallest
// islands share the last flag.
void WalkMap::NumberIslands()
{
    const dtNavMesh& mesh = *m_mesh;
    std::vector<std::vector<dtPolyRef>> islands;
    std::set<dtPolyRef> seen;
    const auto collect = [&](dtPolyRef first) {
        std::vector<dtPolyRef> found{first};
        for (std::size_t i = 0; i < found.size(); ++i) {
            const dtMeshTile* tile = nullptr;
            const dtPoly* polygon = nullptr;
            mesh.getTileAndPolyByRefUnsafe(found[i], &tile, &polygon);
            for (unsigned link = polygon->firstLink; link != DT_NULL_LINK; link = tile->links[link].next)
                if (const dtPolyRef next = tile->links[link].ref; next && seen.insert(next).second)
                    found.push_back(next);
        }
        return found;
    };
    for (int i = 0; i < mesh.getMaxTiles(); ++i)
        if (const dtMeshTile* const tile = mesh.getTile(i); tile->header)
            for (int k = 0; k < tile->header->polyCount; ++k)
                if (const dtPolyRef polygon = mesh.getPolyRefBase(tile) | dtPolyRef(k); seen.insert(polygon).second)
                    islands.push_back(collect(polygon));
    std::ranges::stable_sort(islands, std::greater{}, &std::vector<dtPolyRef>::size);
    for (std::size_t i = 0; i < islands.size(); ++i)
        for (const dtPolyRef polygon : islands[i])
            m_mesh->setPolyFlags(polygon, std::uint16_t(1u << std::min<std::size_t>(i, 15)));
}

void WalkMap::AddGround(rcContext& context, rcHeightfield& field) const
{
    const float flat = std::cos(glm::radians(m_options.slope));
    for (const SolidShape& surface : m_surfaces) {
        if (!(m_ground >> surface.layer & 1))
            continue;
        for (std::size_t i = 0; i + 2 < surface.triangles.size(); i += 3) {
            const Vec3 a = surface.corner(i), b = surface.corner(i + 1), c = surface.corner(i + 2);
            const bool carries = std::abs(Direction(Vec3(0), glm::cross(b - a, c - a)).y) >= flat;
            const unsigned char area = carries ? RC_WALKABLE_AREA : RC_NULL_AREA;
            Demand(rcRasterizeTriangle(&context, &a.x, &b.x, &c.x, area, field, 1));
        }
    }
}

// Convex things are cut out as a whole, so that nobody is sent into a house; meshes by their triangles.
void WalkMap::CollectCuts()
{
    for (const SolidShape& surface : m_surfaces) {
        if (!(m_obstacles >> surface.layer & 1))
            continue;
        if (surface.isConvex)
            AddCut(surface.points);
        else
            for (std::size_t i = 0; i + 2 < surface.triangles.size(); i += 3)
                AddCut({surface.corner(i), surface.corner(i + 1), surface.corner(i + 2)});
    }
}

// What is lower than a story of the grid doesn't stop a body either.
void WalkMap::AddCut(const std::vector<Vec3>& points)
{
    const std::vector<Vec3> outline = Footprint(points);
    if (outline.size() < 3)
        return;
    const auto [low, high] = std::ranges::minmax(points, {}, &Vec3::y);
    if (high.y <= m_low.y)
        return;
    std::vector<Vec3> wide(outline.size() * 3); // walls thinner than a cell count as well
    const int count = rcOffsetPoly(&outline[0].x, int(outline.size()), CELL / 2, &wide[0].x, int(wide.size()));
    wide.resize(std::size_t(std::max(0, count)));
    if (count >= 3)
        m_cuts.push_back({std::move(wide), low.y - m_options.height, high.y});
}

WalkMap::Drawn WalkMap::DrawSquare(const Square& square) const
{
    const int radius = Cells(m_options.radius, CELL), height = Cells(m_options.height, STORY),
              climb = int(m_options.climb / STORY);
    const int border = radius + 3, side = SQUARE + 2 * border;
    const Vec3 room(float(border) * CELL, 0, float(border) * CELL), low = square.low - room, high = square.high + room;

    rcContext context(false);
    const HeightField field(rcAllocHeightfield());
    Demand(rcCreateHeightfield(&context, *field, side, side, &low.x, &high.x, CELL, STORY));
    AddGround(context, *field);
    rcFilterLowHangingWalkableObstacles(&context, climb, *field);
    rcFilterLedgeSpans(&context, height, climb, *field);
    rcFilterWalkableLowHeightSpans(&context, height, *field);

    const OpenField open(rcAllocCompactHeightfield());
    Demand(rcBuildCompactHeightfield(&context, height, climb, *field, *open));
    for (const Cut& cut : m_cuts)
        rcMarkConvexPolyArea(&context, &cut.outline[0].x, int(cut.outline.size()), cut.low, cut.high, RC_NULL_AREA,
                             *open);
    Demand(rcErodeWalkableArea(&context, radius, *open));
    constexpr int SMALLEST = 25, MERGED = 400; // cells of a region
    Demand(rcBuildDistanceField(&context, *open) && rcBuildRegions(&context, *open, border, SMALLEST, MERGED));

    const Contours contours(rcAllocContourSet());
    const Polygons polygons(rcAllocPolyMesh());
    Demand(rcBuildContours(&context, *open, 1.3f, 0, *contours) &&
           rcBuildPolyMesh(&context, *contours, DT_VERTS_PER_POLYGON, *polygons));
    if (polygons->npolys == 0)
        return {};
    std::fill_n(polygons->flags, polygons->npolys, std::uint16_t(1));

    dtNavMeshCreateParams all{};
    all.verts = polygons->verts;
    all.vertCount = polygons->nverts;
    all.polys = polygons->polys;
    all.polyAreas = polygons->areas;
    all.polyFlags = polygons->flags;
    all.polyCount = polygons->npolys;
    all.nvp = polygons->nvp;
    all.walkableHeight = m_options.height;
    all.walkableRadius = m_options.radius;
    all.walkableClimb = m_options.climb;
    all.tileX = square.x;
    all.tileY = square.z;
    std::memcpy(all.bmin, polygons->bmin, sizeof all.bmin);
    std::memcpy(all.bmax, polygons->bmax, sizeof all.bmax);
    all.cs = CELL;
    all.ch = STORY;
    all.buildBvTree = true;
    Drawn drawn;
    Demand(dtCreateNavMeshData(&all, &drawn.data, &drawn.size));
    return drawn;
}
} // namespace engine
