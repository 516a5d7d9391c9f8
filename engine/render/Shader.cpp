#include "engine/render/Shader.h"

#include <epoxy/gl.h>

#include "engine/base/Log.h"

namespace engine {
namespace {
// Common header of the files in engine/render/shaders. The sampler types tell engine/softgl the format of their texels.
constexpr std::string_view HEAD = R"(#version 300 es
precision highp float;
precision highp sampler2DShadow;
#define sampler2DGrey sampler2D
#define sampler2DGreyAndGreen sampler2D
#define sampler2DDepth highp sampler2D
#define sampler2DFloats highp sampler2D
//)";
constexpr std::string_view VERTEX_HEAD = "#define VARYING out\n";
constexpr std::string_view FRAGMENT_HEAD = R"(
#define VARYING in
#define KEEP(condition) if (!(condition)) discard
out vec4 result;
)";

GlObject BeginPart(GlObject::Kind kind, std::string_view defines, std::string_view text, const std::string& name)
{
    GlObject part(kind);
    const std::string_view own = kind == GlObject::Kind::VertexShader ? VERTEX_HEAD : FRAGMENT_HEAD;
    const std::string_view texts[] = {HEAD, name, "\n", own, defines, text}; // engine/softgl finds its programs by name
    const char* begins[std::size(texts)];
    GLint lengths[std::size(texts)];
    for (std::size_t i = 0; i < std::size(texts); ++i)
        begins[i] = texts[i].data(), lengths[i] = GLint(texts[i].size());
    glShaderSource(part, GLsizei(std::size(texts)), begins, lengths);
    glCompileShader(part);
    return part;
}

void LogCompileErrors(GLuint part, const std::string& name)
{
    GLint isValid = 0;
    glGetShaderiv(part, GL_COMPILE_STATUS, &isValid);
    if (isValid)
        return;
    char log[2000] = "";
    glGetShaderInfoLog(part, sizeof log, nullptr, log);
    WriteLog(LogKind::Error, "shader \"" + name + "\": " + log);
}
} // namespace

Shader::Shader(std::string name, std::string_view vertex, std::string_view fragment, Setup setup,
               std::string_view defines)
    : m_name(std::move(name)),
      m_id(GlObject::Kind::Program), m_parts{BeginPart(GlObject::Kind::VertexShader, defines, vertex, m_name),
                                             BeginPart(GlObject::Kind::FragmentShader, defines, fragment, m_name)},
      m_setup(std::move(setup))
{
    for (const GlObject& part : m_parts)
        glAttachShader(m_id, part);
    glLinkProgram(m_id);
}

void Shader::Finish() const
{
    for (const GlObject& part : m_parts) {
        LogCompileErrors(part, m_name);
        glDetachShader(m_id, part);
    }
    m_parts = {};
    glUseProgram(m_id);
    if (const Setup setup = std::exchange(m_setup, nullptr))
        setup(*this);
}

void Shader::Use() const
{
    if (m_parts[0])
        Finish();
    glUseProgram(m_id);
}

void Shader::BindBlock(const char* block, int binding) const
{
    const GLuint index = glGetUniformBlockIndex(m_id, block);
    if (index != GL_INVALID_INDEX)
        glUniformBlockBinding(m_id, index, GLuint(binding));
}

int Shader::location(const char* uniform) const
{
    for (const auto& [name, location] : m_locations)
        if (name == uniform)
            return location;
    return m_locations.emplace_back(uniform, glGetUniformLocation(m_id, uniform)).second;
}

void Shader::Set(const char* uniform, int value) const { glUniform1i(location(uniform), value); }
void Shader::Set(const char* uniform, float value) const { glUniform1f(location(uniform), value); }
void Shader::Set(const char* uniform, Vec2 value) const { glUniform2fv(location(uniform), 1, &value[0]); }
void Shader::Set(const char* uniform, Vec3 value) const { glUniform3fv(location(uniform), 1, &value[0]); }
void Shader::Set(const char* uniform, Vec4 value) const { glUniform4fv(location(uniform), 1, &value[0]); }
void Shader::Set(const char* uniform, const Mat4& value) const
{
    glUniformMatrix4fv(location(uniform), 1, false, &value[0][0]);
}
void Shader::Set(const char* uniform, const glm::mat3& value) const
{
    glUniformMatrix3fv(location(uniform), 1, false, &value[0][0]);
}
void Shader::Set(const char* uniform, const std::vector<Vec2>& values) const
{
    glUniform2fv(location(uniform), GLsizei(values.size()), &values[0][0]);
}
} // namespace engine
