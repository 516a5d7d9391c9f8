#include "engine/render/LightQueue.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {
constexpr float REACH = 140, TALLEST = 12; // units; limits of a region's extent and height
constexpr int ISLAND = 300;                // this many new objects mean a new place, even at the same position
constexpr int UPDATE_INTERVAL = 12,
              SHORT_INTERVAL = 3;               // frames between two updates; the same for the squares of a new place
constexpr float SQUARE = 9;                     // units; a new place is computed in squares of this size
constexpr float SQUARE_RADIUS = SQUARE * 0.71f; // from the middle of such a square to its corner

LightQueue::Region RegionAround(Vec3 middle)
{
    const float ground = std::abs(middle.y) < 20 ? 0 : std::round(middle.y);
    LightQueue::Region region{middle - 20.0f, middle + 20.0f, ground};
    region.low.y = region.high.y = ground;
    for (const MeshGroup* const group : MeshScene::groups())
        for (const MeshEntry& entry : group->still) {
            if (group->isGround() || entry.radius > REACH / 4 || glm::distance(entry.middle, middle) > REACH)
                continue;
            region.low = glm::min(region.low, entry.middle - entry.radius);
            region.high = glm::max(region.high, entry.middle + entry.radius);
        }
    constexpr float SHORE = 5; // units; boats moor there later
    region.low -= SHORE;
    region.high += SHORE;
    region.low.y = ground - 0.5f;
    region.high.y = std::clamp(region.high.y, ground + 4, ground + TALLEST);
    return region;
}
} // namespace

bool LightQueue::AddChanges(const std::vector<Change>& changes, const View& view)
{
    for (Change change : changes) {
        change.hasValidDepths = change.hasLeft;
        m_changes.push_back(change);
    }
    const auto isOutside = [this, &view](const Change& change) {
        return change.radius < REACH / 4 && glm::distance(change.middle, view.middle) < REACH &&
               !m_region.covers(change.middle);
    };
    if (std::ranges::count(changes, false, &Change::hasLeft) < ISLAND && m_region.covers(view.middle) &&
        std::ranges::none_of(m_changes, isOutside))
        return false;
    MeshScene::MakeQuietStatic(view.middle, INFINITY);
    m_region = RegionAround(view.middle);
    m_changes.clear();
    return true;
}

LightQueue::Change LightQueue::PartIn(const View& view) const
{
    const Change whole{(m_region.low + m_region.high) * 0.5f, glm::distance(m_region.low, m_region.high) * 0.5f};
    return whole.radius < view.width ? whole : Change{view.middle, view.width * 0.65f};
}

LightQueue::Change LightQueue::Begin(const View& view)
{
    const Change part = PartIn(view);
    ScheduleUpdate(part);
    m_framesToUpdate = UPDATE_INTERVAL;
    return part;
}

void LightQueue::BeginHidden(const View& view)
{
    const Change part = PartIn(view);
    ScheduleUpdate(part);
    m_changes.push_back({part.middle, 0}); // has the driver build its programs first, which takes as long as the rest
    m_changes.push_back({.middle = part.middle, .radius = part.radius, .hasValidDepths = true});
}

std::optional<LightQueue::Change> LightQueue::Take(const View& view)
{
    if (m_changes.empty() || m_framesToUpdate-- > 0)
        return std::nullopt;
    const Change change = TakeNext(view);
    m_framesToUpdate = change.radius < SQUARE / 2 ? UPDATE_INTERVAL : SHORT_INTERVAL;
    return change;
}

std::optional<LightQueue::Change> LightQueue::TakeHidden(const View& view)
{
    const Change part = PartIn(view);
    const float reach = std::max(0.0f, part.radius - SQUARE_RADIUS); // what is further away can wait
    const auto isNear = [&part, reach](const Change& change) {
        return glm::distance(change.middle, part.middle) <= reach;
    };
    return std::ranges::any_of(m_changes, isNear) ? std::optional(TakeNext(view)) : std::nullopt;
}

// Takes the nearest change, merged with others around it while the area stays small. New large objects come first,
// because their soft shadows are computed in each frame until then.
LightQueue::Change LightQueue::TakeNext(const View& view)
{
    constexpr float LARGE_FIRST = 3;
    Change change = *std::ranges::min_element(m_changes, {}, [&view](const Change& candidate) {
        return glm::distance(candidate.middle, view.middle) -
               (candidate.hasValidDepths ? 0 : candidate.radius * LARGE_FIRST);
    });
    const float maximum = std::max(change.radius, SQUARE_RADIUS);
    const auto join = [&change, maximum](const Change& other) {
        const float reach = glm::distance(change.middle, other.middle) + other.radius;
        if (reach > std::min(change.radius + 3, maximum))
            return false;
        change.radius = std::max(change.radius, reach);
        change.hasValidDepths = change.hasValidDepths && other.hasValidDepths;
        return true;
    };
    while (std::erase_if(m_changes, join) > 0) // the circle may have grown, so look for more until none joins
        ;
    return change;
}

// Queues the parts of the region that aren't in view yet, to be computed one by one.
void LightQueue::ScheduleUpdate(const Change& done)
{
    const auto [low, high, ground] = m_region;
    for (float x = low.x + SQUARE / 2; x < high.x + SQUARE / 2; x += SQUARE)
        for (float z = low.z + SQUARE / 2; z < high.z + SQUARE / 2; z += SQUARE)
            if (const Vec3 middle(std::min(x, high.x - 1), ground, std::min(z, high.z - 1));
                glm::distance(middle, done.middle) + SQUARE_RADIUS > done.radius)
                m_changes.push_back({.middle = middle, .radius = SQUARE_RADIUS, .hasValidDepths = true});
}
} // namespace engine
