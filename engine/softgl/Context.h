#pragma once
#include <array>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include <epoxy/gl.h>

#include "engine/softgl/Pass.h"

// OpenGL's objects and state. Memory.cpp and Drawing.cpp implement the calls that change them.
namespace engine::softgl {
struct Texture {
    Surface surface;
    bool isLinear = true, repeats = false;
};

struct Sampler {
    bool isLinear = true, repeats = false;
};

struct Framebuffer {
    GLuint colour = 0, depth = 0; // textures
    GLuint renderbuffer = 0;      // with depth and stencil
};

struct Renderbuffer {
    Surface depth, stencil;
};

struct VertexArray {
    std::array<VertexAttribute, 8> attributes;
    std::array<GLuint, 8> buffers{};
    std::array<std::ptrdiff_t, 8> offsets{};
    GLuint indexBuffer = 0;
};

struct LinkedProgram {
    struct Uniform {
        std::string_view name;
        const Stage::Uniform *inVertex = nullptr, *inFragment = nullptr;
        GLint unit = 0; // texture unit
    };
    const Program* program = nullptr;
    ShaderInstance vertex, fragment;
    std::vector<Uniform> uniforms; // by location
};

using Bytes = std::vector<std::byte>;

template <class T> class ObjectTable { // OpenGL objects by id
public:
    void Make(GLsizei count, GLuint* ids)
    {
        for (GLsizei i = 0; i < count; ++i)
            m_objects[ids[i] = ++m_last];
    }
    void Free(GLsizei count, const GLuint* ids)
    {
        for (GLsizei i = 0; i < count; ++i)
            m_objects.erase(ids[i]);
    }
    T& operator[](GLuint id) { return m_objects[id]; }
private:
    std::map<GLuint, T> m_objects;
    GLuint m_last = 0;
};

struct Context {
    ObjectTable<Texture> textures;
    ObjectTable<Sampler> samplers;
    ObjectTable<Framebuffer> framebuffers; // 0: the window
    ObjectTable<Renderbuffer> renderbuffers;
    ObjectTable<Bytes> buffers;
    ObjectTable<VertexArray> vertexArrays;
    ObjectTable<LinkedProgram> programs;
    ObjectTable<std::string> shaders; // names of their programs

    // Bound objects.
    GLuint framebuffer = 0, readFramebuffer = 0, renderbuffer = 0, vertexArray = 0, program = 0, vertexBuffer = 0,
           uniformBuffer = 0;
    std::array<GLuint, 16> boundTextures{}, boundSamplers{}; // by texture unit
    std::size_t activeUnit = 0;

    std::array<float, 4> clearColour{};
    GLenum blendFactor = GL_ONE, blendEquation = GL_FUNC_ADD, depthFunction = GL_LESS;
    bool blends = false, testsDepth = false, cullsBackFaces = false, testsScissor = false, testsStencil = false,
         writesDepth = true, unsupported = false; // set by glEnable and glDisable, except for writesDepth
    Box scissor;

    Pass pass;
    std::shared_ptr<const PipelineState> pipelineState; // of the last draw call; null after a change
    std::vector<Bytes> replacedBuffers;                 // old contents that are still to be drawn
    std::set<std::string> unsupportedCalls;             // already logged
};

extern Context* s_context; // null while the renderer is closed
Context& ModifyState();    // the context, for changes that affect draw calls: discards the last pipeline state

// Logs an unsupported call, once per function, instead of silently drawing a wrong picture.
void ReportUnsupported(const char* call);
inline void Expect(bool isSupported, const char* call)
{
    if (!isSupported)
        ReportUnsupported(call);
}

Target TargetOf(GLuint framebuffer);
void InstallMemoryCalls(); // installs the functions for textures, framebuffers and buffers
void InstallDrawingCalls();
} // namespace engine::softgl
