#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Random.h"
#include "engine/tween/TweenState.h"

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtx/spline.hpp>

namespace engine {
namespace {
SceneObject& Of(Object& target) { return static_cast<SceneObject&>(target); }
Vec4 AsValue(Quat turn) { return {turn.x, turn.y, turn.z, turn.w}; }
Quat AsTurn(const Vec4& value) { return {value.w, value.x, value.y, value.z}; }

constexpr TweenValue PLACE{TweenPart::Place, [](Object& target) { return Vec4(Of(target).localPosition(), 0); },
                           [](Object& target, Vec4 place) { Of(target).SetLocalPosition(Vec3(place)); }};
constexpr TweenValue WORLD_PLACE{TweenPart::Place, [](Object& target) { return Vec4(Of(target).position(), 0); },
                                 [](Object& target, Vec4 place) { Of(target).SetPosition(Vec3(place)); }};
constexpr TweenValue TURN{TweenPart::Turn, [](Object& target) { return AsValue(Of(target).localRotation()); },
                          [](Object& target, Vec4 turn) { Of(target).SetLocalRotation(AsTurn(turn)); }};
constexpr TweenValue SCALE{TweenPart::Scale, [](Object& target) { return Vec4(Of(target).localScale(), 0); },
                           [](Object& target, Vec4 scale) { Of(target).SetLocalScale(Vec3(scale)); }};

template <int AXIS>
constexpr TweenValue ALONG{1u << AXIS, [](Object& target) { return Vec4(Of(target).localPosition()[AXIS]); },
                           [](Object& target, Vec4 place) {
                               Vec3 now = Of(target).localPosition();
                               now[AXIS] = place.x;
                               Of(target).SetLocalPosition(now);
                           }};

struct JumpMotion : Motion {
    JumpMotion(float itsHeight, int itsJumps) : height(itsHeight), jumps(float(std::max(itsJumps, 1))) {}
    void Show(Tween::State& tween, float share) override
    {
        Vec4 place = glm::mix(tween.from, tween.to, share);
        const float phase = share * jumps - std::floor(share * jumps);
        place.y += 4 * height * phase * (1 - phase);
        tween.Write(place);
    }

    float height, jumps;
};

struct RotateToMotion : Motion {
    void Show(Tween::State& tween, float share) override
    {
        tween.Write(AsValue(share < 1 ? glm::slerp(AsTurn(tween.from), AsTurn(tween.to), share) : AsTurn(tween.to)));
    }
};

struct RotateByMotion : Motion {
    void Show(Tween::State& tween, float share) override
    {
        tween.Write(AsValue(AsTurn(tween.from) * Euler(Vec3(tween.to) * share)));
    }
};

// Swings that get smaller. If other code changes the value in the meantime, they continue around the new one.
struct ShakeMotion : Motion {
    ShakeMotion(float seconds, int vibrato, float randomness)
        : directions(std::size_t(std::clamp(int(seconds * float(vibrato)), 1, 1000)), Vec3(1))
    {
        const float weight = std::clamp(randomness / 90, 0.0f, 1.0f);
        const auto random = [] { return Random::Range(-1.0f, 1.0f); };
        if (weight > 0)
            for (Vec3& direction : directions)
                direction = glm::mix(direction, Vec3(random(), random(), random()), weight);
    }

    void Begin(Tween::State& tween) override { written = tween.from; }

    void Show(Tween::State& tween, float share) override
    {
        if (!tween.hasTarget || tween.isReplaced)
            return;
        if (const Vec4 found = tween.value->read(*tween.target); found != written)
            tween.from = found;
        const float wave = share * float(directions.size());
        const std::size_t swing = std::min(std::size_t(wave), directions.size() - 1);
        const float size = std::sin(wave * std::numbers::pi_v<float>) * (1 - share);
        const Vec3 offset = Vec3(tween.to) * directions[swing] * size;
        const bool isTurn = tween.parts & TweenPart::Turn;
        tween.Write(isTurn ? AsValue(AsTurn(tween.from) * Euler(offset)) : tween.from + Vec4(offset, 0));
        written = tween.value->read(*tween.target);
    }

    std::vector<Vec3> directions;
    Vec4 written{0};
};

struct PathMotion : Motion {
    PathMotion(std::vector<Vec3> itsPoints, bool itTurns, int itsSections)
        : points(std::move(itsPoints)), turns(itTurns), sections(itsSections)
    {}

    // Approximates a curve through all points by straight pieces, and measures their lengths.
    void Begin(Tween::State& tween) override
    {
        points.insert(points.begin(), Vec3(tween.from));
        const int last = int(points.size()) - 1;
        const auto at = [this, last](int i) { return points[std::size_t(std::clamp(i, 0, last))]; };
        line = {points.front()};
        for (int i = 0; i < last; ++i) {
            for (int k = 1; k < sections; ++k)
                line.push_back(glm::catmullRom(at(i - 1), at(i), at(i + 1), at(i + 2), float(k) / float(sections)));
            line.push_back(at(i + 1));
        }
        distances = {0};
        for (std::size_t i = 1; i < line.size(); ++i)
            distances.push_back(distances.back() + glm::distance(line[i - 1], line[i]));
    }

    Vec3 At(float share) const
    {
        const float distance = std::clamp(share, 0.0f, 1.0f) * distances.back();
        const std::size_t next =
            std::size_t(std::lower_bound(distances.begin(), distances.end(), distance) - distances.begin());
        if (next == 0)
            return line.front();
        return glm::mix(line[next - 1], line[next],
                        (distance - distances[next - 1]) / (distances[next] - distances[next - 1]));
    }

    void Show(Tween::State& tween, float share) override
    {
        constexpr float AHEAD = 0.02f;
        const Vec3 place = At(share), direction = At(share + AHEAD) - place;
        tween.Write(Vec4(place, 0));
        if (turns && tween.hasTarget && !tween.isReplaced && glm::dot(direction, direction) > 0)
            Of(*tween.target).SetRotation(LookRotation(direction));
    }

    std::vector<Vec3> points, line;
    std::vector<float> distances; // distance from the start to each point of the line
    bool turns;
    int sections;
};

Tween FollowPoints(Target target, std::vector<Vec3> world, float seconds, bool turns, int sections)
{
    auto motion = std::make_unique<PathMotion>(std::move(world), turns, sections);
    Tween::State& made = Tweens::Add(target, WORLD_PLACE, Vec4(0), seconds, std::move(motion));
    if (turns)
        made.parts |= TweenPart::Turn;
    return Tween(made);
}

Tween ShakeValue(Target target, const TweenValue& value, Vec3 strength, float seconds, int vibrato, float randomness)
{
    auto motion = std::make_unique<ShakeMotion>(seconds, vibrato, randomness);
    Tween::State& made = Tweens::Add(target, value, Vec4(strength, 0), seconds, std::move(motion));
    made.isAdditive = true;
    return Tween(made);
}
} // namespace

Tween MoveTo(Target target, Vec3 world, float seconds) { return TweenTo(target, WORLD_PLACE, Vec4(world, 0), seconds); }
Tween MoveLocalTo(Target target, Vec3 place, float seconds) { return TweenTo(target, PLACE, Vec4(place, 0), seconds); }

Tween MoveLocalTo(Target target, Axis axis, float to, float seconds)
{
    const TweenValue& value = axis == Axis::X ? ALONG<0> : axis == Axis::Y ? ALONG<1> : ALONG<2>;
    return TweenTo(target, value, Vec4(to), seconds);
}

Tween JumpTo(Target target, Vec3 world, float height, float seconds, int jumps)
{
    return Tween(
        Tweens::Add(target, WORLD_PLACE, Vec4(world, 0), seconds, std::make_unique<JumpMotion>(height, jumps)));
}

Tween JumpLocalTo(Target target, Vec3 place, float height, float seconds, int jumps)
{
    return Tween(Tweens::Add(target, PLACE, Vec4(place, 0), seconds, std::make_unique<JumpMotion>(height, jumps)));
}

Tween FollowPath(Target target, std::vector<Vec3> world, float seconds, bool turns)
{
    return FollowPoints(target, std::move(world), seconds, turns, 10);
}

Tween FollowLine(Target target, std::vector<Vec3> world, float seconds, bool turns)
{
    return FollowPoints(target, std::move(world), seconds, turns, 1);
}

Tween RotateTo(Target target, Vec3 localDegrees, float seconds)
{
    return Tween(Tweens::Add(target, TURN, AsValue(Euler(localDegrees)), seconds, std::make_unique<RotateToMotion>()));
}

Tween RotateBy(Target target, Vec3 localDegrees, float seconds)
{
    return Tween(Tweens::Add(target, TURN, Vec4(localDegrees, 0), seconds, std::make_unique<RotateByMotion>()));
}

Tween ScaleTo(Target target, float to, float seconds) { return ScaleTo(target, Vec3(to), seconds); }
Tween ScaleTo(Target target, Vec3 to, float seconds) { return TweenTo(target, SCALE, Vec4(to, 0), seconds); }

Tween PunchScale(Target target, Vec3 by, float seconds, int vibrato)
{
    return ShakeValue(target, SCALE, by, seconds, vibrato, 0);
}

Tween ShakeScale(Target target, Shake how)
{
    return ShakeValue(target, SCALE, how.strength, how.seconds, how.vibrato, how.randomness);
}

Tween ShakeAngles(Target target, Shake how)
{
    return ShakeValue(target, TURN, how.strength, how.seconds, how.vibrato, how.randomness);
}

Tween ShakePosition(Target target, Shake how)
{
    return ShakeValue(target, PLACE, how.strength, how.seconds, how.vibrato, how.randomness);
}
} // namespace engine
