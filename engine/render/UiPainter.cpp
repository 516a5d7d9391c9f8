#include "engine/render/UiPainter.h"

#include <algorithm>
#include <utility>

#include <epoxy/gl.h>

#include "engine/base/Log.h"
#include "engine/render/Shader.h"
#include "engine/render/ShaderText.h"

namespace engine {
namespace {
constexpr std::uint8_t OWN_TEXTURE = Atlas::PAGES;

std::map<std::string, std::string>& Effects()
{
    static auto& effects = *new std::map<std::string, std::string>{{"", ShaderText({"PlainEffect"})}};
    return effects;
}

// OpenGL resources, kept while the window is open.
struct UiGpuData {
    std::map<std::string, Shader> shaders;
    GlObject array, vertices, indices;
    std::size_t indexedQuads = 0;

    const Shader& ShaderOf(const std::string& material)
    {
        if (const auto known = shaders.find(material); known != shaders.end())
            return known->second;
        auto effect = Effects().find(material);
        if (effect == Effects().end()) {
            WriteLog(LogKind::Error, "no UI material is called \"" + material + "\"");
            effect = Effects().find("");
        }
        const std::string varyings = ShaderText({"UiVaryings"});
        return shaders
            .emplace(material, Shader("ui " + material, varyings + ShaderText({"UiVertexShader"}),
                                      varyings + effect->second + ShaderText({"UiFragmentShader"})))
            .first->second;
    }
};

UiGpuData& uiGpuData()
{
    static auto& data = *new UiGpuData;
    return data;
}

std::uint8_t ToByte(float share) { return std::uint8_t(std::clamp(share, 0.0f, 1.0f) * 255 + 0.5f); }
std::array<std::uint8_t, 4> ToBytes(Color color)
{
    return {ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a)};
}

std::int16_t ToQuarters(float units)
{
    return std::int16_t(std::clamp(units * 4 + (units < 0 ? -0.5f : 0.5f), -32767.0f, 32767.0f));
}

std::uint16_t ToTexel(float share) { return std::uint16_t(share * 65535 + 0.5f); }
} // namespace

void FlatMesh::Add(const Rect& rect, const AtlasRegion& place, Color color, bool isTinted)
{
    quads.push_back({{rect.min, {rect.max.x, rect.min.y}, rect.max, {rect.min.x, rect.max.y}}, place, color, isTinted});
}

void UiPainter::AddMaterial(std::string name, std::string effect) { Effects()[std::move(name)] = std::move(effect); }

bool UiPainter::hasMaterial(const std::string& name) { return Effects().contains(name); }

void UiPainter::BeginFrame()
{
    m_meshes.resize(m_added); // the vertices of all others may have been overwritten
    m_added = m_quads = m_painted = 0;
    calls = 0;
}

void UiPainter::SetCanvas(const Mat4& toClip) { m_canvases.push_back(toClip); }
void UiPainter::Begin() { uiGpuData().ShaderOf(""); }
void UiPainter::Prepare() { uiGpuData().ShaderOf("").Use(); }
void UiPainter::Free() { uiGpuData() = {}; }

void UiPainter::Add(const FlatMesh& mesh, const Affine& place, Color color, const Rect& clip,
                    const std::string& material, const Inputs& inputs)
{
    if (mesh.quads.empty() || color.a <= 0)
        return;
    const int canvas = int(m_canvases.size()) - 1;
    const Batch* const last = m_batches.empty() ? nullptr : &m_batches.back();
    if (!last || last->canvas != canvas || last->texture != mesh.texture || last->material != material ||
        last->inputs != inputs)
        m_batches.push_back({m_quads - m_painted, 0, canvas, mesh.texture, material, inputs});
    m_batches.back().count += mesh.quads.size();

    const PlacedMesh placed{mesh.revision, place, color, clip, m_quads};
    m_quads += mesh.quads.size();
    if (m_added == m_meshes.size())
        m_meshes.emplace_back();
    if (PlacedMesh& known = m_meshes[m_added++]; placed.revision == 0 || placed != known) {
        known = placed;
        Write(mesh, placed);
    }
}

void UiPainter::Write(const FlatMesh& mesh, const PlacedMesh& placed)
{
    const auto& [min, max] = placed.clip;
    const std::array<std::int16_t, 4> edges{ToQuarters(min.x), ToQuarters(min.y), ToQuarters(max.x), ToQuarters(max.y)};
    const auto whole = ToBytes(placed.color);
    if (m_vertices.size() < m_quads * 4)
        m_vertices.resize(m_quads * 8);
    Vertex* next = &m_vertices[placed.first * 4];
    for (const FlatQuad& quad : mesh.quads) {
        const auto tint =
            quad.isTinted && quad.color == Color(1)
                ? whole
                : ToBytes(quad.isTinted ? quad.color * placed.color : quad.color * Color(1, 1, 1, placed.color.a));
        const std::uint16_t left = ToTexel(quad.place.from.x), top = ToTexel(quad.place.from.y),
                            right = ToTexel(quad.place.to.x), bottom = ToTexel(quad.place.to.y);
        const std::array<std::uint16_t, 2> texels[] = {{left, bottom}, {right, bottom}, {right, top}, {left, top}};
        for (std::size_t corner = 0; corner < 4; ++corner)
            *next++ = {placed.place(quad.corners[corner]), texels[corner], tint, edges,
                       float(mesh.texture ? OWN_TEXTURE : quad.place.page)};
    }
}

static void MakeBuffers(UiGpuData& data)
{
    data.array = GlObject(GlObject::Kind::VertexArray);
    data.vertices = GlObject(GlObject::Kind::Buffer);
    data.indices = GlObject(GlObject::Kind::Buffer);
}

static void IndexQuads(UiGpuData& data, std::size_t count)
{
    if (count <= data.indexedQuads)
        return;
    data.indexedQuads = std::max<std::size_t>(4096, count * 2);
    std::vector<std::uint32_t> indices;
    indices.reserve(data.indexedQuads * 6);
    for (std::uint32_t quad = 0; quad < data.indexedQuads; ++quad)
        for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3})
            indices.push_back(quad * 4 + corner);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 4), indices.data(), GL_STATIC_DRAW);
}

void UiPainter::Draw(const Batch& batch) const
{
    UiGpuData& data = uiGpuData();
    const Shader& shader = data.ShaderOf(batch.material);
    shader.Use();
    shader.Set("toClip", m_canvases[std::size_t(batch.canvas)]);
    for (int page = 0; page < Atlas::PAGES; ++page) {
        constexpr const char* NAMES[] = {"page0", "page1", "page2", "page3"};
        shader.Set(NAMES[page], page);
        if (batch.texture && page == 0)
            batch.texture->Bind(page);
        else if (const Texture* const texture = Atlas::page(page))
            texture->Bind(page);
    }
    for (const auto& [name, value] : batch.inputs)
        shader.Set(name.c_str(), value);
    glDrawElements(GL_TRIANGLES, GLsizei(batch.count * 6), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(batch.first * 24));
}

void UiPainter::Paint()
{
    if (m_batches.empty())
        return m_canvases.clear();
    UiGpuData& data = uiGpuData();
    if (!data.array)
        MakeBuffers(data);
    glBindVertexArray(data.array);
    glBindBuffer(GL_ARRAY_BUFFER, data.vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, data.indices);
    const std::size_t count = m_quads - m_painted;
    IndexQuads(data, count);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(count * 4 * sizeof(Vertex)),
                 &m_vertices[std::exchange(m_painted, m_quads) * 4], GL_STREAM_DRAW);
    const auto attribute = [](GLuint location, GLint count, GLenum type, GLboolean isNormalised, std::size_t offset) {
        glEnableVertexAttribArray(location);
        glVertexAttribPointer(location, count, type, isNormalised, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, false, offsetof(Vertex, at));
    attribute(1, 2, GL_UNSIGNED_SHORT, true, offsetof(Vertex, texel));
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));
    attribute(3, 4, GL_SHORT, false, offsetof(Vertex, clip));
    attribute(4, 1, GL_FLOAT, false, offsetof(Vertex, page));

    for (const Batch& batch : m_batches)
        Draw(batch);
    calls += int(m_batches.size());
    glBindVertexArray(0);
    m_batches.clear();
    m_canvases.clear();
}
} // namespace engine
