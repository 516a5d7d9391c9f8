#include "engine/render/MeshPainter.h"

#include <epoxy/gl.h>

#include "engine/render/ShaderText.h"

namespace engine {
namespace {
static_assert(sizeof(PassInputs) == 208, "must match the uniform block in Inputs.glsl");

Shader MakeShader(const char* name, const char* kind, Quality quality)
{
    static const std::string vertexShader = MeshPainter::withInputs({"MeshVaryings", "MeshVertexShader"});
    static const std::string fragmentShader = MeshPainter::withInputs({"MeshVaryings", "MeshFragmentShader"});
    const bool isSimple = quality == Quality::Simple;
    const std::string defines = std::string("#define ") + kind + (isSimple ? "\n#define SIMPLE\n" : "\n");
    return Shader((isSimple ? "simple " : "") + std::string(name), vertexShader, fragmentShader, MeshPainter::Prepare,
                  defines);
}
} // namespace

std::string MeshPainter::withInputs(std::initializer_list<std::string_view> texts)
{
    return "layout(std140) uniform Inputs {" + ShaderText({"Inputs"}) + "};\n" + ShaderText(texts);
}

void MeshPainter::Prepare(const Shader& shader)
{
    shader.BindBlock("Inputs", 0);
    constexpr std::pair<const char*, TextureUnit> SAMPLERS[] = {
        {"joints", TextureUnit::Joints},         {"still", TextureUnit::Still},
        {"moving", TextureUnit::Moving},         {"stillSoft", TextureUnit::StillSoft},
        {"movingSoft", TextureUnit::MovingSoft}, {"floorLight", TextureUnit::FloorLight},
        {"depths", TextureUnit::Depths},         {"casters", TextureUnit::Casters},
        {"heights", TextureUnit::Heights},       {"groundColours", TextureUnit::GroundColours},
        {"caustics", TextureUnit::Caustics},
    };
    for (const auto& [name, unit] : SAMPLERS)
        shader.Set(name, int(unit));
}

MeshPainter::MeshPainter(Quality quality)
    : m_quality(quality), m_solid(MakeShader("solid", "SOLID", quality)), m_skin(MakeShader("skin", "SKIN", quality)),
      m_ground(MakeShader("ground", "GROUND", quality)), m_water(MakeShader("water", "WATER", quality)),
      m_belt(MakeShader("belt", "BELT", quality)), m_flat(MakeShader("flat", "FLAT", quality)),
      m_depth(MakeShader("depth", "DEPTH", quality)),
      m_skinDepth(MakeShader("skin depth", "DEPTH\n#define SKIN", quality))
{}

void MeshPainter::SetInputs(const PassInputs& inputs)
{
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, m_inputs);
    glBufferData(GL_UNIFORM_BUFFER, sizeof inputs, &inputs, GL_STREAM_DRAW);
}

const Shader* MeshPainter::ShaderFor(const MeshGroup& group, Pass pass)
{
    const Surface surface = group.surface;
    if (pass == Pass::Floor)
        return group.isGround() ? &m_flat : nullptr;
    if (pass == Pass::Shadow)
        return surface == Surface::Skin                       ? &m_skinDepth
               : group.isGround() || surface == Surface::Belt ? nullptr
                                                              : &m_depth;
    if (group.isCut && !m_cut)
        m_cut = MakeShader("cut", "CUT", m_quality);
    if (group.isCut)
        return &*m_cut;
    switch (surface) {
    case Surface::Skin: return &m_skin;
    case Surface::Ground: return &m_ground;
    case Surface::Water: return &m_water;
    case Surface::Belt: return &m_belt;
    default: return &m_solid;
    }
}

void MeshPainter::Draw(const DrawList& list, Pass pass)
{
    const Shader* inUse = nullptr;
    bool isCulling = false;
    for (const DrawList::Batch& batch : list.batches()) {
        const ModelPart& part = *batch.group->part;
        const Shader* const shader = ShaderFor(*batch.group, pass);
        if (!shader || !batch.group->gpuModel->isDrawable(pass != Pass::Shadow))
            continue;
        if (shader != inUse)
            (inUse = shader)->Use();
        const Surface surface = batch.group->surface;
        if (const bool isClosed = (surface == Surface::Solid || surface == Surface::Skin) && !batch.group->isCut;
            isClosed != isCulling) {
            isCulling = isClosed;
            isCulling ? glEnable(GL_CULL_FACE) : glDisable(GL_CULL_FACE);
        }
        glBindVertexArray(batch.group->array);
        list.BindInstances(batch);
        glDrawElementsInstanced(GL_TRIANGLES, GLsizei(part.count), GL_UNSIGNED_INT,
                                reinterpret_cast<const void*>(std::uintptr_t(part.first) * 4), GLsizei(batch.count));
        if (pass != Pass::Picture)
            continue;
        ++calls;
        instances += int(batch.count);
        triangles += int(part.count / 3 * batch.count);
    }
    if (isCulling)
        glDisable(GL_CULL_FACE);
    glBindVertexArray(0); // otherwise passes without vertex data would read from this vertex array
}
} // namespace engine
