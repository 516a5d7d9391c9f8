#include "engine/render/LightQueue.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {
constexpr float REACH = 140, TALLEST = 12;    // units that one region covers
constexpr int ISLAND = 300;                   // new things at once: another place, even where the last one lay
constexpr int REST = 12, SHORT_REST = 3;      // frames between two changes, and while a new place is worked out
constexpr float PLOT = 9;                     // units; a place is worked out by squares of this size …
constexpr float REACH_OF_PLOT = PLOT * 0.71f; // … from whose middle it is so far to a corner

LightQueue::Region RegionAround(Vec3 middle)
{
    const float ground = std::abs(middle.y) < 20 ? 0 : std::round(middle.y);
    LightQueue::Region region{middle - 20.0f, middle + 20.0f, ground};
    region.low.y = region.high.y = ground;
    for (const MeshGroup* const group : MeshScene::groups())
        for (const MeshThing& thing : group->still) {
            if (group->isGround() || thing.radius > REACH / 4 || glm::distance(thing.middle, middle) > REACH)
                continue;
            region.low = glm::min(region.low, thing.middle - thing.radius);
            region.high = glm::max(region.high, thing.middle + thing.radius);
        }
    constexpr float SHORE = 5; // units, where boats moor later
    region.low -= SHORE;
    region.high += SHORE;
    region.low.y = ground - 0.5f;
    region.high.y = std::clamp(region.high.y, ground + 4, ground + TALLEST);
    return region;
}
} // namespace

bool LightQueue::Follow(const std::vector<Change>& news, const View& view)
{
    for (Change change : news) {
        change.isAlike = change.hasLeft;
        m_changes.push_back(change);
    }
    const auto isOutside = [this, &view](const Change& change) {
        return change.radius < REACH / 4 && glm::distance(change.middle, view.middle) < REACH &&
               !m_region.covers(change.middle);
    };
    if (std::ranges::count(news, false, &Change::hasLeft) < ISLAND && m_region.covers(view.middle) &&
        std::ranges::none_of(m_changes, isOutside))
        return false;
    MeshScene::Settle(view.middle, INFINITY);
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
    PlanRest(part);
    m_framesToRest = REST;
    return part;
}

void LightQueue::BeginHidden(const View& view)
{
    const Change part = PartIn(view);
    PlanRest(part);
    m_changes.push_back({part.middle, 0}); // makes the driver's programs, which takes as long as all the rest
    m_changes.push_back({.middle = part.middle, .radius = part.radius, .isAlike = true});
}

std::optional<LightQueue::Change> LightQueue::Take(const View& view)
{
    if (m_changes.empty() || m_framesToRest-- > 0)
        return std::nullopt;
    const Change change = TakeNext(view);
    m_framesToRest = change.radius < PLOT / 2 ? REST : SHORT_REST;
    return change;
}

std::optional<LightQueue::Change> LightQueue::TakeHidden(const View& view)
{
    const Change part = PartIn(view);
    const float reach = std::max(0.0f, part.radius - REACH_OF_PLOT); // what is further away can wait
    const auto isNear = [&part, reach](const Change& change) {
        return glm::distance(change.middle, part.middle) <= reach;
    };
    return std::ranges::any_of(m_changes, isNear) ? std::optional(TakeNext(view)) : std::nullopt;
}

// The nearest one first, with all changes near it, as long as it stays small. What is new and large goes before: until then
// its soft shadow is worked out in each frame.
LightQueue::Change LightQueue::TakeNext(const View& view)
{
    constexpr float LARGE_FIRST = 3;
    Change change = *std::ranges::min_element(m_changes, {}, [&view](const Change& one) {
        return glm::distance(one.middle, view.middle) - (one.isAlike ? 0 : one.radius * LARGE_FIRST);
    });
    const float most = std::max(change.radius, REACH_OF_PLOT);
    const auto join = [&change, most](const Change& other) {
        const float reach = glm::distance(change.middle, other.middle) + other.radius;
        if (reach > std::min(change.radius + 3, most))
            return false;
        change.radius = std::max(change.radius, reach);
        change.isAlike = change.isAlike && other.isAlike;
        return true;
    };
    while (std::erase_if(m_changes, join) > 0) // a larger circle holds more: whoever lies in it must have joined
        ;
    return change;
}

// What the player doesn't see yet follows piece by piece.
void LightQueue::PlanRest(const Change& done)
{
    const auto [low, high, ground] = m_region;
    for (float x = low.x + PLOT / 2; x < high.x + PLOT / 2; x += PLOT)
        for (float z = low.z + PLOT / 2; z < high.z + PLOT / 2; z += PLOT)
            if (const Vec3 middle(std::min(x, high.x - 1), ground, std::min(z, high.z - 1));
                glm::distance(middle, done.middle) + REACH_OF_PLOT > done.radius)
                m_changes.push_back({.middle = middle, .radius = REACH_OF_PLOT, .isAlike = true});
}
} // namespace engine
