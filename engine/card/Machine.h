#pragma once
#include <array>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include <epoxy/gl.h>

#include "engine/card/Pass.h"

// State set by OpenGL calls. Memory.cpp and Drawing.cpp implement these.
namespace engine::card {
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

struct Store {
    Surface depth, marks;
};

struct Array { // vertex array
    std::array<Source, 8> sources;
    std::array<GLuint, 8> buffers{};
    std::array<std::ptrdiff_t, 8> offsets{};
    GLuint indices = 0;
};

struct Linked {
    struct Input {
        std::string_view name;
        const Stage::Input *inCorners = nullptr, *inPixels = nullptr;
        GLint unit = 0; // texture unit
    };
    const Program* program = nullptr;
    Object corners, pixels;
    std::vector<Input> inputs;
};

using Bytes = std::vector<std::byte>;

template <class T> class Things { // OpenGL objects by id
public:
    void Make(GLsizei count, GLuint* ids)
    {
        for (GLsizei i = 0; i < count; ++i)
            m_things[ids[i] = ++m_last];
    }
    void Free(GLsizei count, const GLuint* ids)
    {
        for (GLsizei i = 0; i < count; ++i)
            m_things.erase(ids[i]);
    }
    T& operator[](GLuint id) { return m_things[id]; }
private:
    std::map<GLuint, T> m_things;
    GLuint m_last = 0;
};

struct Machine {
    Things<Texture> textures;
    Things<Sampler> samplers;
    Things<Frame> frames; // 0: the window
    Things<Store> stores;
    Things<Bytes> buffers;
    Things<Array> arrays;
    Things<Linked> programs;
    Things<std::string> shaders; // names of their programs

    GLuint frame = 0, read = 0, store = 0, array = 0, program = 0, corners = 0, block = 0;
    std::array<GLuint, 16> units{}, filters{};
    std::size_t unit = 0;
    std::array<float, 4> colour{}; // for clearing
    GLenum over = GL_ONE, equation = GL_FUNC_ADD, nearer = GL_LESS;
    bool blends = false, tests = false, culls = false, cuts = false, marks = false, writes = true, other = false;
    Box box;

    Pass pass;
    std::shared_ptr<const State> state; // of the last draw; null after a change
    std::vector<Bytes> old;             // replaced contents of buffers that are still to be drawn
    std::set<std::string> refused;      // functions
};

extern Machine* s_machine; // null while the card is closed
Machine& Changed();        // for functions that change something on which draws depend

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
} // namespace engine::card
