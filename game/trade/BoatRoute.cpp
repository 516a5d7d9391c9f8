#include "game/trade/BoatRoute.h"

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtx/spline.hpp>

namespace game {
using engine::Vec3;

BoatRoute::BoatRoute(Vec3 away) : m_metres(glm::length(away))
{
    const Vec3 bend{away.x / 2, 0, 0};
    m_home = {away, 2.0f * (bend - away), Vec3(0), -2.0f * bend};
}

BoatRoute::BoatRoute(Vec3 away, Vec3 bridge, Vec3 through)
{
    const float out = glm::distance(away, bridge), in = glm::length(bridge);
    const Vec3 bend = bridge - 0.4f * out * through; // it turns only when it is clear of the bridge
    m_out = {away, 3.0f * (bend - away), bridge, 3.0f * (bridge - bend)};
    m_home = {bridge, through * in, Vec3(0), {away.x < 0 ? in : -in, 0, 0}};
    m_metres = out + in;
    m_bridge = out / m_metres;
}

Vec3 BoatRoute::At(float share) const
{
    const bool isOut = share < m_bridge;
    const Piece& piece = isOut ? m_out : m_home;
    const float part = isOut ? share / m_bridge : (share - m_bridge) / (1 - m_bridge);
    return glm::hermite(piece.from, piece.leaving, piece.to, piece.arriving, part);
}
} // namespace game
