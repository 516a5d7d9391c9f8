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

// State set by OpenGL calls. Memory.cpp and Drawing.cpp implement these.
namespace engine::softgl {
struct Texture {
    Surface surface;
    bool isLinear = true, repeats = false;
};

struct Sampler {
    bool isLinear = true, repeats = false;
};

struct Frame {
    GLuint colour = 0, depth = 0, store = 0; // two textures; a renderbuffer with depth and marks
};

struct Renderbuffer {
    Surface depth, marks;
};

struct VertexArray {
    std::array<Source, 8> sources;
    std::array<GLuint, 8> buffers{};
    std::array<std::ptrdiff_t, 8> offsets{};
    GLuint indices = 0;
};

struct LinkedProgram {
    struct Input {
        std::string_view name;
        const Stage::Input *inVertex = nullptr, *inFragment = nullptr;
        GLint unit = 0; // texture unit
    };
    const Program* program = nullptr;
    Object vertex, fragment;
    std::vector<Input> inputs;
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
    ObjectTable<Frame> frames; // 0: the window
    ObjectTable<Renderbuffer> renderbuffers;
    ObjectTable<Bytes> buffers;
    ObjectTable<VertexArray> arrays;
    ObjectTable<LinkedProgram> programs;
    ObjectTable<std::string> shaders; // names of their programs

    GLuint frame = 0, read = 0, store = 0, array = 0, program = 0, corners = 0, block = 0;
    std::array<GLuint, 16> units{}, filters{};
    std::size_t unit = 0;
    std::array<float, 4> colour{}; // for clearing
    GLenum blendFactor = GL_ONE, equation = GL_FUNC_ADD, depthFunction = GL_LESS;
    bool blends = false, testsDepth = false, culls = false, scissors = false, marks = false, writesDepth = true,
         other = false;
    Box box;

    Pass pass;
    std::shared_ptr<const State> state; // of the last draw; null after a change
    std::vector<Bytes> old;             // replaced contents of buffers that are still to be drawn
    std::set<std::string> refused;      // functions
};

extern Context* s_context; // null while the renderer is closed
Context& Changed();        // for functions that change something on which draws depend

// Logs an unsupported call, once per function, instead of silently drawing a wrong picture.
void Refuse(const char* call);
inline void Expect(bool isKnown, const char* call)
{
    if (!isKnown)
        Refuse(call);
}

Target TargetOf(GLuint frame);
void InstallMemoryCalls(); // installs the functions for textures, targets and buffers
void InstallDrawingCalls();
} // namespace engine::softgl
