#include "tools/pack/Shore.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <set>

#include "engine/assets/Model.h"

using namespace engine;

namespace {
constexpr float LEVEL = -0.35f, TILE = 24, FARTHEST = 30; // metres; LEVEL: of the sea

struct Tile {
    Model* model;
    Vec3 middle;

    Vec3 At(const ModelPart& part, const MeshVertex& corner) const
    {
        return Vec3(corner.place[0], corner.place[1], corner.place[2]) * part.step + middle;
    }
};

struct Line {
    Vec2 from, to;
};

// Tiles by map. The middle of the first one is at (-36, -60).
std::map<int, std::vector<Tile>> FindTiles(const std::vector<Model*>& models)
{
    std::map<int, std::vector<Tile>> tiles;
    for (Model* const model : models) {
        int map = 0, column = 0, row = 0;
        if (std::sscanf(model->name.c_str(), "land%d_%d_%d", &map, &column, &row) == 3)
            tiles[map].push_back({model, {-36 + TILE * float(column), 0, -60 + TILE * float(row)}});
    }
    return tiles;
}

void CutTriangle(const std::array<Vec3, 3>& corners, std::vector<Line>& shore)
{
    std::vector<Vec2> cuts;
    for (std::size_t i = 0; i < 3; ++i) {
        const Vec3 from = corners[i], to = corners[(i + 1) % 3];
        if ((from.y < LEVEL) == (to.y < LEVEL))
            continue;
        const Vec3 cut = glm::mix(from, to, (LEVEL - from.y) / (to.y - from.y));
        cuts.emplace_back(cut.x, cut.z);
    }
    if (cuts.size() == 2)
        shore.push_back({cuts[0], cuts[1]});
}

std::vector<Line> ShoreOf(const std::vector<Tile>& tiles)
{
    std::vector<Line> shore;
    for (const Tile& tile : tiles)
        for (const ModelPart& part : tile.model->parts) {
            const Mesh& mesh = *tile.model->mesh;
            const auto corner = [&](std::uint32_t i) { return tile.At(part, mesh.vertices[mesh.indices[i]]); };
            for (std::uint32_t i = part.first; part.surface == Surface::Ground && i < part.first + part.count; i += 3)
                CutTriangle({corner(i), corner(i + 1), corner(i + 2)}, shore);
        }
    return shore;
}

Vec2 Nearest(const Line& line, Vec2 point)
{
    const Vec2 segment = line.to - line.from;
    const float position = glm::dot(point - line.from, segment) / std::max(1e-9f, glm::dot(segment, segment));
    return line.from + segment * std::clamp(position, 0.0f, 1.0f);
}

void StoreShoreDistance(const std::vector<Line>& shore, Vec2 place, MeshVertex& corner)
{
    float least = FARTHEST;
    Vec2 direction(0);
    for (const Line& line : shore) {
        const Vec2 nearest = Nearest(line, place);
        const float distance = glm::distance(place, nearest);
        if (distance >= least)
            continue;
        least = distance;
        direction = distance > 1e-4f ? (nearest - place) / distance : Vec2(0);
    }
    corner.extra = std::int16_t(std::lround(least * 1024));
    corner.normal = {std::int8_t(std::lround(direction.x * 127)), 0, std::int8_t(std::lround(direction.y * 127))};
}
} // namespace

void FindShore(const std::vector<Model*>& models)
{
    for (const auto& [map, tiles] : FindTiles(models)) {
        const std::vector<Line> shore = ShoreOf(tiles);
        for (const Tile& tile : tiles) {
            Mesh mesh = *tile.model->mesh;
            for (const ModelPart& part : tile.model->parts) {
                if (part.surface != Surface::Water)
                    continue;
                const std::set<std::uint32_t> own(mesh.indices.begin() + part.first,
                                                  mesh.indices.begin() + part.first + part.count);
                for (const std::uint32_t i : own) {
                    const Vec3 place = tile.At(part, mesh.vertices[i]);
                    StoreShoreDistance(shore, {place.x, place.z}, mesh.vertices[i]);
                }
            }
            tile.model->mesh = std::make_shared<Mesh>(std::move(mesh));
        }
    }
}
