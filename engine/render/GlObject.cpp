#include "engine/render/GlObject.h"

#include <epoxy/gl.h>

#include "engine/platform/Window.h"

namespace engine {
namespace {
template <auto& Generate> GLuint Make()
{
    GLuint id = 0;
    Generate(1, &id);
    return id;
}
template <auto& Delete> void Free(GLuint id) { Delete(1, &id); }

constexpr struct {
    GLuint (*make)();
    void (*free)(GLuint id);
} CALLS[] = {
    {Make<glGenTextures>, Free<glDeleteTextures>},
    {Make<glGenSamplers>, Free<glDeleteSamplers>},
    {Make<glGenFramebuffers>, Free<glDeleteFramebuffers>},
    {Make<glGenRenderbuffers>, Free<glDeleteRenderbuffers>},
    {Make<glGenBuffers>, Free<glDeleteBuffers>},
    {Make<glGenVertexArrays>, Free<glDeleteVertexArrays>},
    {[] { return glCreateProgram(); }, [](GLuint id) { glDeleteProgram(id); }},
    {[] { return glCreateShader(GL_VERTEX_SHADER); }, [](GLuint id) { glDeleteShader(id); }},
    {[] { return glCreateShader(GL_FRAGMENT_SHADER); }, [](GLuint id) { glDeleteShader(id); }},
};
} // namespace

GlObject::GlObject(Kind kind) : m_kind(kind), m_id(CALLS[int(kind)].make()) {}

GlObject::~GlObject()
{
    if (m_id && Window::isOpen())
        CALLS[int(m_kind)].free(m_id);
}
} // namespace engine
