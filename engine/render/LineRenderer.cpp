#include "engine/render/LineRenderer.h"

#include <cmath>

#include "engine/assets/AssetDownloads.h"
#include "engine/base/Clock.h"

namespace engine {
// The vector across the band at a point, halfway between its two segments, so that corners have no gaps.
static Vec3 Across(const std::vector<Vec3>& points, std::size_t i)
{
    const Vec3 before = Direction(points[i > 0 ? i - 1 : i], points[i]),
               after = Direction(points[i], points[std::min(i + 1, points.size() - 1)]);
    const Vec3 across = Direction(Vec3(0), glm::cross(Vec3(0, 1, 0), before + after));
    const float bend =
        before == Vec3(0) || after == Vec3(0) ? 1 : std::sqrt(std::max(0.25f, (1 + glm::dot(before, after)) / 2));
    return across / bend;
}

void LineRenderer::Draw(FlatBatch& batch) const
{
    if (picture && !m_texture && !AssetDownloads::isDownloadPending(picture->path))
        m_texture = std::make_shared<const Texture>(*picture, Texture::Filter::Linear, Texture::Wrap::Repeat);
    if (shine > 0) {
        batch.SetHidden(false);
        AddSegments(batch, {Vec3(color), color.a * shine});
        batch.SetHidden(true);
    }
    AddSegments(batch, color);
}

void LineRenderer::AddSegments(FlatBatch& batch, Color shade) const
{
    float way = -float(std::fmod(Clock::scaled() * speed, width));
    for (std::size_t i = 0; i + 1 < m_points.size(); ++i) {
        const Vec3 from = m_points[i], to = m_points[i + 1], a = Across(m_points, i) * width / 2.0f,
                   b = Across(m_points, i + 1) * width / 2.0f;
        const float next = way + glm::distance(from, to);
        batch.Add({from - a, from + a, to + b, to - b}, m_texture, shade, {0, -next / width}, {1, -way / width});
        way = next;
    }
}
} // namespace engine
