#include "engine/navigation/PathAgent.h"

#include <algorithm>

#include <DetourCrowd.h>

#include "engine/navigation/WalkMap.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {
constexpr int MOST = 128;        // agents at a time
constexpr float THICKEST = 2;    // metres of a radius
constexpr float ARRIVED = 0.05f; // metres

std::vector<PathAgent*> s_agents;
dtCrowd* s_crowd = nullptr; // on the current map
} // namespace

void PathAgent::OnEnable() { s_agents.push_back(this); }

void PathAgent::OnDisable()
{
    Leave();
    std::erase(s_agents, this);
}

PathAgent::~PathAgent() { PathAgent::OnDisable(); }

void PathAgent::ForgetMap()
{
    for (PathAgent* agent : s_agents)
        agent->m_member = -1;
    dtFreeCrowd(s_crowd);
    s_crowd = nullptr;
}

void PathAgent::Leave()
{
    if (m_member >= 0)
        s_crowd->removeAgent(m_member);
    m_member = -1;
}

void PathAgent::Join()
{
    dtCrowdAgentParams params{};
    params.radius = std::min(radius, THICKEST);
    params.height = 2;
    params.maxSpeed = speed;
    params.maxAcceleration = acceleration;
    params.collisionQueryRange = radius * 12;
    params.pathOptimizationRange = radius * 30;
    params.separationWeight = 2;
    params.updateFlags = DT_CROWD_ANTICIPATE_TURNS | DT_CROWD_OPTIMIZE_VIS | DT_CROWD_OPTIMIZE_TOPO |
                         DT_CROWD_OBSTACLE_AVOIDANCE | DT_CROWD_SEPARATION;
    m_place = position();
    m_member = s_crowd->addAgent(&m_place.x, &params);
    if (m_member >= 0 && m_destination)
        SetDestination(*m_destination);
}

void PathAgent::SetDestination(Vec3 point)
{
    if (!isFinite(point))
        return;
    m_destination = point;
    if (m_member < 0)
        return; // once it has joined
    const Vec3 reach(radius * 10, 4, radius * 10);
    dtPolyRef polygon = 0;
    Vec3 nearest = point;
    CurrentWalkMap()->query().findNearestPoly(&point.x, &reach.x, s_crowd->getFilter(0), &polygon, &nearest.x);
    if (!polygon || !s_crowd->requestMoveTarget(m_member, polygon, &nearest.x))
        Stop();
    else
        m_destination = Vec3(nearest.x, point.y, nearest.z);
}

void PathAgent::Stop()
{
    m_destination.reset();
    if (m_member >= 0)
        s_crowd->resetMoveTarget(m_member);
}

std::vector<Vec3> PathAgent::corners() const
{
    std::vector<Vec3> corners;
    if (m_member < 0)
        return corners;
    const dtCrowdAgent& agent = *s_crowd->getAgent(m_member);
    for (int i = 0; i < agent.ncorners; ++i)
        corners.emplace_back(agent.cornerVerts[i * 3], position().y, agent.cornerVerts[i * 3 + 2]);
    return corners;
}

void PathAgent::Move(Vec3 offset)
{
    const Vec3 from = position(), reach(radius * 2, 4, radius * 2);
    Vec3 to = from + offset;
    if (const WalkMap* const map = CurrentWalkMap()) {
        const dtQueryFilter filter;
        dtPolyRef polygon = 0, visited = 0;
        Vec3 start;
        int count = 0;
        map->query().findNearestPoly(&from.x, &reach.x, &filter, &polygon, &start.x);
        if (!polygon)
            return;
        const Vec3 goal = start + offset;
        map->query().moveAlongSurface(polygon, &start.x, &goal.x, &filter, &to.x, &visited, &count, 1);
        to.y = from.y + offset.y;
    }
    object().SetPosition(to);
}

void PathAgent::Follow()
{
    const dtCrowdAgent& agent = *s_crowd->getAgent(m_member);
    m_velocity = Vec3(agent.vel[0], 0, agent.vel[2]);
    object().SetPosition({agent.npos[0], m_place.y, agent.npos[2]});
    m_place = position();
    const float pace = glm::length(m_velocity);
    if (turns && pace > 0.1f)
        object().SetAngles({0, Yaw(m_velocity), 0});
    if (m_destination && pace < 0.1f && glm::distance(*m_destination, m_place) < ARRIVED)
        Stop();
}

void PathAgent::MoveAll(float seconds)
{
    WalkMap* const map = CurrentWalkMap();
    if (!map || s_agents.empty())
        return;
    if (!s_crowd) {
        s_crowd = dtAllocCrowd();
        s_crowd->init(MOST, THICKEST, &map->mesh());
    }
    for (PathAgent* agent : s_agents) {
        if (agent->m_member >= 0 && agent->position() != agent->m_place)
            agent->Leave(); // somebody has put it elsewhere
        if (agent->m_member < 0)
            agent->Join();
    }
    s_crowd->update(seconds, nullptr);
    for (PathAgent* agent : s_agents)
        if (agent->m_member >= 0)
            agent->Follow();
}
} // namespace engine
