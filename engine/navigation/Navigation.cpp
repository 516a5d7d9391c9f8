#include "engine/navigation/Navigation.h"

#include <algorithm>
#include <optional>

#include "engine/base/ThreadPool.h"
#include "engine/navigation/NavMap.h"
#include "engine/navigation/PathAgent.h"
#include "engine/navigation/PathQuery.h"
#include "engine/scene/BackgroundWork.h"
#include "engine/scene/Frame.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {
constexpr float CLOSE = 0.1f; // metres below which two points count as the same

std::unique_ptr<NavMap> s_map, s_next;    // the current map, and the one being built …
std::optional<BackgroundWork> s_building; // … on this thread

// Searches in growing boxes, since the nearest place is usually close.
NavPoint FindNavPoint(const NavMap& map, Vec3 point, float farthest, std::uint16_t islands = 0xffff)
{
    for (float reach = std::min(1.f, farthest);; reach = std::min(reach * 4, farthest)) {
        const Vec3 box(reach, reach + 2, reach);
        const NavPoint nearest = map.mesh().Find(point, box, islands);
        const Vec3 offset = nearest.point - point;
        if (nearest.polygon && (std::hypot(offset.x, offset.z) <= reach || reach == farthest))
            return nearest;
        if (reach == farthest)
            return {};
    }
}

float FlatDistance(Vec3 a, Vec3 b) { return std::hypot(a.x - b.x, a.z - b.z); }

void LevelHeights(std::vector<Vec3>& points, float from, float to)
{
    float length = 0, passed = 0;
    for (std::size_t i = 1; i < points.size(); ++i)
        length += FlatDistance(points[i - 1], points[i]);
    for (std::size_t i = 0; i < points.size(); ++i) {
        passed += i > 0 ? FlatDistance(points[i - 1], points[i]) : 0;
        points[i].y = length > 0 ? glm::mix(from, to, passed / length) : to;
    }
}
} // namespace

static void UseNextMap()
{
    s_building.reset(); // waits for the thread
    PathAgent::ForgetMap();
    s_map = std::move(s_next);
    if (s_map->isEmpty())
        WriteLog(LogKind::Warning, "the navigation mesh is empty: its layers have no static colliders");
}

static void UseFinishedMap(float)
{
    if (s_building && s_building->isDone())
        UseNextMap();
}

void StartNavigation()
{
    StartPhysics();
    Classes<Component>::Add<PathQuery, PathAgent>();
    Frame::On(Stage::Paths, "map for paths", UseFinishedMap);
    Frame::On(Stage::Paths, "path answers", PathQuery::AnswerAll);
    Frame::On(Stage::Physics, "path agents", PathAgent::MoveAll);
}

void Navigation::Scan(const ScanOptions& options)
{
    BeginScan(options);
    UseNextMap();
}

void Navigation::BeginScan(const ScanOptions& options)
{
    s_building.reset();
    s_next = std::make_unique<NavMap>(options);
    s_building.emplace("map for paths", Steps{[map = s_next.get()] { return map->ContinueBuilding(); }});
}

bool Navigation::isScanning() { return s_next != nullptr; }

void Navigation::Clear()
{
    PathAgent::ForgetMap();
    s_building.reset();
    s_map = nullptr;
    s_next = nullptr;
}

NavMap* currentNavMap() { return s_map.get(); }

// If there is no map yet, waits for the first one.
static const NavMap* MapForQuery()
{
    if (!s_map && s_building)
        UseNextMap();
    return s_map.get();
}

std::optional<Vec3> Navigation::Nearest(Vec3 point, float reach)
{
    if (!MapForQuery() || !isFinite(point))
        return std::nullopt;
    const NavPoint nearest = FindNavPoint(*s_map, point, reach);
    return nearest.polygon && glm::distance(nearest.point, point) <= reach ? std::optional(nearest.point)
                                                                           : std::nullopt;
}

float Path::metres() const
{
    float sum = 0;
    for (std::size_t i = 1; i < points.size(); ++i)
        sum += glm::distance(points[i - 1], points[i]);
    return sum;
}

Path Navigation::FindPath(Vec3 from, Vec3 to)
{
    constexpr float FARTHEST = 1000;
    Path path;
    if (!MapForQuery() || !isFinite(from) || !isFinite(to))
        return path;
    const NavPoint start = FindNavPoint(*s_map, from, FARTHEST);
    if (!start.polygon)
        return path;
    path.points = s_map->mesh().Corners(start, FindNavPoint(*s_map, to, FARTHEST, s_map->mesh().island(start.polygon)));
    if (path.points.empty())
        return path;

    // The map ends one walker's radius from each wall. A body can get slightly closer, but not right up to the wall.
    if (FlatDistance(path.points.front(), from) > CLOSE)
        path.points.insert(path.points.begin(), from);
    else
        path.points.front() = from;
    path.isPartial = FlatDistance(path.points.back(), to) > s_map->radius() * 0.75f;
    if (!path.isPartial) {
        if (FlatDistance(path.points.back(), to) > CLOSE || path.points.size() == 1)
            path.points.push_back(to);
        else
            path.points.back() = to;
    }
    LevelHeights(path.points, from.y, to.y);
    return path;
}
} // namespace engine
