#include "engine/render/FlatRenderer.h"

#include <algorithm>

#include <epoxy/gl.h>

#include "engine/render/Camera.h"
#include "engine/render/Shader.h"
#include "engine/render/ShaderText.h"

namespace engine {
namespace {
// OpenGL resources, kept while the window is open.
struct FlatGpuData {
    Shader shader{"flat things", ShaderText({"FlatVaryings", "FlatVertexShader"}),
                  ShaderText({"FlatVaryings", "FlatFragmentShader"})};
    std::shared_ptr<const Texture> white;
    GlObject array{GlObject::Kind::VertexArray}, vertices{GlObject::Kind::Buffer};

    FlatGpuData()
    {
        const Picture picture{1, 1, {255, 255, 255, 255}};
        white = std::make_shared<const Texture>(picture);
    }
};
std::unique_ptr<FlatGpuData> s_gpuData;

std::vector<FlatRenderer*>& Shown()
{
    static auto& shown = *new std::vector<FlatRenderer*>;
    return shown;
}
} // namespace

void FlatBatch::Begin(const Camera& camera)
{
    m_toClip = camera.projection() * camera.view();
    m_right = camera.object().right();
    m_up = camera.object().up();
}

void FlatBatch::Add(const std::array<Vec3, 4>& corners, const std::shared_ptr<const Texture>& texture, Color color,
                    Vec2 from, Vec2 to)
{
    if (m_parts.empty() || m_parts.back().texture != texture || m_parts.back().isHidden != m_isHidden)
        m_parts.push_back({texture, m_isHidden, m_vertices.size()});
    const Color bytes = glm::clamp(color, 0.0f, 1.0f) * 255.0f + 0.5f;
    const std::array<std::uint8_t, 4> tint{std::uint8_t(bytes.r), std::uint8_t(bytes.g), std::uint8_t(bytes.b),
                                           std::uint8_t(bytes.a)};
    const Vec2 texels[] = {{from.x, to.y}, to, {to.x, from.y}, from};
    for (const std::size_t i : {0, 1, 2, 0, 2, 3})
        m_vertices.push_back({corners[i], texels[i], tint});
}

void FlatBatch::Prepare()
{
    if (!s_gpuData)
        s_gpuData = std::make_unique<FlatGpuData>();
}

void FlatBatch::Draw()
{
    if (m_vertices.empty())
        return;
    Prepare();
    glBindVertexArray(s_gpuData->array);
    glBindBuffer(GL_ARRAY_BUFFER, s_gpuData->vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(m_vertices.size() * sizeof(Vertex)), m_vertices.data(), GL_STREAM_DRAW);
    const auto attribute = [](GLuint location, GLint count, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(location);
        glVertexAttribPointer(location, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, offsetof(Vertex, at));
    attribute(1, 2, GL_FLOAT, offsetof(Vertex, texel));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
    s_gpuData->shader.Use();
    s_gpuData->shader.Set("toClip", m_toClip);
    s_gpuData->shader.Set("picture", 0);
    for (std::size_t i = 0; i < m_parts.size(); ++i) {
        const std::size_t end = i + 1 < m_parts.size() ? m_parts[i + 1].first : m_vertices.size();
        (m_parts[i].texture ? m_parts[i].texture : s_gpuData->white)->Bind(0);
        if (!m_parts[i].isHidden)
            glDisable(GL_DEPTH_TEST);
        glDrawArrays(GL_TRIANGLES, GLint(m_parts[i].first), GLsizei(end - m_parts[i].first));
        if (!m_parts[i].isHidden)
            glEnable(GL_DEPTH_TEST);
        ++calls;
    }
    glBindVertexArray(0);
    m_vertices.clear();
    m_parts.clear();
}

void FlatBatch::Free() { s_gpuData = nullptr; }

FlatRenderer::~FlatRenderer() { Hide(); }

void FlatRenderer::Show()
{
    if (!std::exchange(m_isShown, true))
        Shown().push_back(this);
}

void FlatRenderer::Hide()
{
    if (std::exchange(m_isShown, false))
        std::erase(Shown(), this);
}

std::vector<const FlatRenderer*> FlatRenderer::VisibleTo(const Camera& camera)
{
    std::vector<std::pair<float, const FlatRenderer*>> seen;
    const Vec3 from = camera.object().position(), ahead = camera.object().forward();
    for (const FlatRenderer* const flat : Shown())
        if (camera.sees(flat->object()) && !flat->isEmpty())
            seen.emplace_back(-glm::dot(flat->position() - from, ahead), flat);
    std::ranges::stable_sort(seen, [](const auto& a, const auto& b) {
        return std::pair(a.second->order, a.first) < std::pair(b.second->order, b.first);
    });
    std::vector<const FlatRenderer*> flats;
    for (const auto& [distance, flat] : seen)
        flats.push_back(flat);
    return flats;
}
} // namespace engine
