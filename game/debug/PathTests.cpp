#include "game/debug/PathTests.h"

#include <array>
#include <cmath>

#include "engine/platform/Keys.h"
#include "engine/render/Camera.h"
#include "framework/core/Log.h"
#include "game/entities/GameCamMgr.h"

namespace game {
static float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

void TestPath::OnFrame(float)
{
    if (engine::Keys::wentDown('a'))
        role->PathMove(lstVecs, {this, [] { Log::i("the character has reached the last point"); }});
}

std::optional<Vec2> FindTest::SegmentsInterPoint(Vec2 a, Vec2 b, Vec2 c, Vec2 d)
{
    if (Cross(b - a, c - a) * Cross(b - a, d - a) >= 0 || Cross(d - c, a - c) * Cross(d - c, b - c) >= 0)
        return std::nullopt;
    return a + Cross(a - c, d - c) / Cross(d - c, b - a) * (b - a);
}

void FindTest::OnLateFrame(float)
{
    const Ref<engine::Camera> camera = engine::Camera::Main();
    const Vec3 from = (player ? Ref<SceneObject>(player) : GameCamMgr::S().player())->position();
    const Vec3 aim = target->position() - targetOffset * engine::Direction(from, target->position());
    const auto there = camera ? canvas->ToLocal(Vec2(camera->ToScreen(aim))) : std::nullopt;
    const auto here = camera ? canvas->ToLocal(Vec2(camera->ToScreen(from))) : std::nullopt;
    const Vec2 half = canvas->size() / 2.0f;
    const std::array<Vec2, 4> corners{-half, Vec2(half.x, -half.y), half, Vec2(-half.x, half.y)};
    std::optional<Vec2> crossing;
    for (std::size_t i = 0; here && there && !crossing && i < corners.size(); ++i)
        crossing = SegmentsInterPoint(*there, *here, corners[i], corners[(i + 1) % corners.size()]);
    find->object().SetActive(crossing.has_value());
    if (!crossing)
        return;
    find->SetPlace(*crossing);
    const Vec2 way = *there - *here;
    find->object().SetLocalAngles({0, 0, glm::degrees(std::atan2(-way.x, way.y))});
}
} // namespace game
