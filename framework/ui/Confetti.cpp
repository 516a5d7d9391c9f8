#include "framework/ui/Confetti.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <random>

namespace game {
namespace {
struct Piece {
    Vec2 speed;               // initial, in units a second
    float spin, tumble, size; // radians a second; units
};

Piece MakePiece(std::minstd_rand& random)
{
    const auto between = [&random](float from, float to) { return std::uniform_real_distribution(from, to)(random); };
    const float angle = between(0.3f, 2.84f), speed = between(500, 1500);
    return {{speed * std::cos(angle), speed * std::sin(angle)}, between(-5, 5), between(5, 11), between(9, 15)};
}

// Air resistance slows a piece down until it sinks at a constant speed.
Vec2 PlaceOf(const Piece& piece, float seconds)
{
    constexpr float DRAG = 2.6f, SINK_SPEED = 230;
    const float flown = (1 - std::exp(-DRAG * seconds)) / DRAG;
    return piece.speed * flown - Vec2(0, SINK_SPEED * (seconds - flown));
}

// The piece looks narrower while it tumbles.
std::array<Vec2, 4> CornersOf(const Piece& piece, float seconds)
{
    const Vec2 middle = PlaceOf(piece, seconds);
    const float angle = piece.spin * seconds;
    const Vec2 along = Vec2(std::cos(angle), std::sin(angle)) * piece.size,
               across = Vec2(-std::sin(angle), std::cos(angle)) * piece.size * 0.6f * std::cos(piece.tumble * seconds);
    return {middle - along - across, middle + along - across, middle + along + across, middle - along + across};
}
} // namespace

void Confetti::Build(engine::FlatMesh& mesh, const engine::MeshContext& context) const
{
    constexpr float LIFE = 2.6f, FADE = 0.6f; // seconds
    constexpr int COUNT = 44;
    constexpr std::array<Vec3, 5> COLORS{
        {{1, 0.42f, 0.35f}, {1, 0.76f, 0.18f}, {0.38f, 0.83f, 0.32f}, {0.25f, 0.71f, 0.93f}, {0.65f, 0.51f, 0.94f}}};
    const auto seconds = float(Clock::unscaled() - m_begin);
    if (seconds < 0 || seconds > LIFE)
        return;
    engine::FlatMesh plain;
    Image::Build(plain, context);
    std::minstd_rand random(7);
    for (std::size_t i = 0; i < COUNT && !plain.quads.empty(); ++i) {
        engine::FlatQuad quad = plain.quads.front();
        quad.corners = CornersOf(MakePiece(random), seconds);
        quad.color = engine::Color(COLORS[i % COLORS.size()], std::min(1.0f, (LIFE - seconds) / FADE));
        mesh.quads.push_back(quad);
    }
}
} // namespace game
