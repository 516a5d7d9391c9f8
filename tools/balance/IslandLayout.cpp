#include "tools/balance/IslandLayout.h"

#include <cmath>
#include <numbers>
#include <queue>
#include <stdexcept>
#include <string>

#include "game/tables/BuildingTables.h"
#include "game/tables/Names.h"
#include "tools/balance/JsonFile.h"

namespace balance {
using engine::Vec3;

// The parts of a world file that matter for distances.
struct WorldShape { // of a building or wall, or a point of a road
    std::string model;
    std::vector<float> size;
    Vec3 at{0};
    RECORD(WorldShape, model, size, at)
};
struct WorldPart {
    std::string name;
    Vec3 at{0}, turn{0};
    std::vector<WorldShape> components, children;
    RECORD(WorldPart, name, at, turn, components, children)
};
struct WorldNode {
    std::string name;
    Vec3 at{0}, turn{0};
    std::vector<WorldPart> children;
    RECORD(WorldNode, name, at, turn, children)
};
struct World { // its children are placed in its local axes
    Vec3 at{0}, turn{0};
    std::vector<WorldNode> children;
    RECORD(World, at, turn, children)
};

namespace {
Vec2 PlaceOf(const auto& node) { return {node.at.x, node.at.z}; }

// Converts a place from the local axes of a node.
Vec2 ToWorld(const auto& node, Vec2 local)
{
    const float angle = glm::radians(node.turn.y), cosine = std::cos(angle), sine = std::sin(angle);
    return PlaceOf(node) + Vec2(local.x * cosine + local.y * sine, local.y * cosine - local.x * sine);
}

void ConvertToWorld(const auto& parent, auto& child)
{
    const Vec2 place = ToWorld(parent, PlaceOf(child));
    child.at = {place.x, child.at.y, place.y};
    child.turn.y += parent.turn.y;
}

World ReadWorld(int map)
{
    World world = ReadFile<World>("content/world/" + game::TemplateOfMap(map) + ".json");
    for (WorldNode& node : world.children) {
        ConvertToWorld(world, node);
        for (WorldPart& part : node.children)
            ConvertToWorld(node, part);
    }
    return world;
}

bool isMirrored(const WorldNode& building)
{
    for (const WorldPart& part : building.children)
        for (const WorldShape& shape : part.children)
            if (shape.model.ends_with("_Left"))
                return true;
    return false;
}

Spot SpotOf(const WorldNode& building, int id)
{
    const float side = isMirrored(building) ? -1 : 1;
    const auto spot = [&](Vec2 at, Vec2 entrance, Vec2 exit) {
        return Spot{ToWorld(building, at), ToWorld(building, entrance * Vec2(side, 1)),
                    ToWorld(building, exit * Vec2(side, 1))};
    };
    if (game::TDStoreConfTable::Find(id))
        return spot({0, -2}, {-2.7f, 0}, {2.7f, 0});
    if (game::TDFactoryConfTable::Find(id))
        return spot({0, -2}, {-3.4f, 0}, {3.4f, 0});
    const Vec2 before = game::TDBoatConfTable::Find(id) ? Vec2(4, -2.5f) : Vec2(0);
    return spot(before, before, before);
}
double LengthOf(const WorldPart& road)
{
    double metres = 0;
    for (std::size_t i = 1; i < road.children.size(); ++i)
        metres += double(glm::distance(road.children[i - 1].at, road.children[i].at));
    return metres;
}
} // namespace

IslandLayout::IslandLayout(int map)
{
    const World world = ReadWorld(map);
    for (const WorldNode& node : world.children)
        for (const WorldPart& wall : node.children)
            if (node.name == "Edge")
                m_corner = glm::min(m_corner, PlaceOf(wall) - Vec2(5));
    constexpr std::string_view BUILDING = "Building_", TO_BAY = "To_";
    for (const WorldNode& node : world.children) {
        if (node.name == "Edge")
            PutWalls(node);
        for (const WorldPart& road : node.children)
            if (node.name == "TruckRoad" && road.name.starts_with(TO_BAY))
                m_roads[std::stoi(road.name.substr(TO_BAY.size()))] = LengthOf(road);
        if (!node.name.starts_with(BUILDING))
            continue;
        const int id = std::stoi(node.name.substr(BUILDING.size()));
        m_spots[id] = SpotOf(node, id);
        if (id != 1 && id != 3)
            continue;
        Woods& woods = m_woods[std::size_t(id / 2)];
        for (const WorldPart& part : node.children)
            if (part.name == "m_TransIn")
                woods.entrance = PlaceOf(part);
            else
                woods.sources.push_back(PlaceOf(part));
    }
    FindLand(SquareOf(spot(101).at));
}

const Spot& IslandLayout::spot(int building) const
{
    const auto found = m_spots.find(building);
    if (found == m_spots.end())
        throw std::out_of_range("the world has no building " + std::to_string(building));
    return found->second;
}

double IslandLayout::roadTo(int bay) const
{
    const auto found = m_roads.find(bay);
    return found == m_roads.end() ? 0 : found->second;
}

int IslandLayout::SquareOf(Vec2 place) const
{
    const Vec2 square = glm::clamp(glm::floor(place - m_corner), Vec2(0), Vec2(WIDE - 1, DEEP - 1));
    return int(square.y) * WIDE + int(square.x);
}

// Makes walls thick enough that no step from square to square crosses them.
void IslandLayout::PutWalls(const WorldNode& edge)
{
    constexpr float THICK = 0.8f, STEP = 0.25f;
    for (const WorldPart& wall : edge.children) {
        const float half = wall.components.at(0).size.at(2) / 2;
        for (float along = -half; along <= half; along += STEP)
            for (float across = -THICK; across <= THICK; across += STEP)
                m_isLand[std::size_t(SquareOf(ToWorld(wall, {across, along})))] = false;
    }
}

// Finds all land that can be reached from there. The outermost squares are excluded, so that each square has
// neighbours.
void IslandLayout::FindLand(int start)
{
    std::vector<char> isReached(m_isLand.size(), false);
    std::vector<int> open{start};
    while (!open.empty()) {
        const int square = open.back();
        open.pop_back();
        const int x = square % WIDE, y = square / WIDE;
        if (x == 0 || x == WIDE - 1 || y == 0 || y == DEEP - 1 || !m_isLand[std::size_t(square)] ||
            isReached[std::size_t(square)])
            continue;
        isReached[std::size_t(square)] = true;
        for (const int step : {-1, 1, -WIDE, WIDE})
            open.push_back(square + step);
    }
    m_isLand = isReached;
}

int IslandLayout::NearestLand(Vec2 place) const
{
    const int square = SquareOf(place);
    int& nearest = m_nearest[std::size_t(square)];
    if (nearest != UNKNOWN)
        return nearest;
    nearest = square;
    float least = std::numeric_limits<float>::infinity();
    for (int land = 0; land < WIDE * DEEP && !m_isLand[std::size_t(square)]; ++land)
        if (const float metres = glm::distance(MiddleOf(land), place); m_isLand[std::size_t(land)] && metres < least) {
            least = metres;
            nearest = land;
        }
    return nearest;
}

bool IslandLayout::isClear(Vec2 from, Vec2 to) const
{
    const int steps = int(2 * glm::distance(from, to)) + 1;
    for (int i = 0; i <= steps; ++i)
        if (!m_isLand[std::size_t(SquareOf(glm::mix(from, to, float(i) / float(steps))))])
            return false;
    return true;
}

double IslandLayout::distance(Vec2 from, Vec2 to) const
{
    constexpr double STRAIGHT = -1;
    const int begin = NearestLand(from), end = NearestLand(to);
    const auto [known, isNew] = m_distances.try_emplace(std::int64_t(begin) * WIDE * DEEP + end);
    if (isNew)
        known->second = isClear(MiddleOf(begin), MiddleOf(end)) ? STRAIGHT : DistancesTo(end)[std::size_t(begin)];
    return known->second == STRAIGHT ? double(glm::distance(from, to)) : known->second;
}

// Searches outwards square by square. Such paths have corners, so each step counts as slightly shorter than it is.
const std::vector<double>& IslandLayout::DistancesTo(int target) const
{
    constexpr double SIDE = 0.95;
    std::vector<double>& metres = m_distancesTo[target];
    if (!metres.empty())
        return metres;
    metres.assign(m_isLand.size(), std::numeric_limits<double>::infinity());
    std::priority_queue<std::pair<double, int>, std::vector<std::pair<double, int>>, std::greater<>> open;
    open.emplace(0, target);
    while (!open.empty()) {
        const auto [distance, square] = open.top();
        open.pop();
        if (!m_isLand[std::size_t(square)] || distance >= metres[std::size_t(square)])
            continue;
        metres[std::size_t(square)] = distance;
        for (const int step : {-1, 1, -WIDE, WIDE})
            open.emplace(distance + SIDE, square + step);
        for (const int step : {-WIDE - 1, -WIDE + 1, WIDE - 1, WIDE + 1})
            open.emplace(distance + SIDE * std::numbers::sqrt2, square + step);
    }
    return metres;
}
} // namespace balance
