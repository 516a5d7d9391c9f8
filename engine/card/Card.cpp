#include "engine/card/Card.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include <epoxy/gl.h>

#include "engine/base/Log.h"
#include "engine/card/Pass.h"
#include "engine/card/Team.h"

namespace engine::card {
namespace {
struct Texture {
    Surface surface;
    bool isLinear = true, repeats = false;
};

struct Sampler {
    bool isLinear = true, repeats = false;
};

struct Frame {
    GLuint colour = 0, depth = 0, store = 0; // two textures; a store has depth and marks
};

struct Store {
    Surface depth, marks;
};

struct Array { // of corners
    std::array<Source, 8> sources;
    std::array<GLuint, 8> buffers{};
    std::array<std::ptrdiff_t, 8> offsets{};
    GLuint indices = 0;
};

struct Linked {
    struct Input {
        std::string_view name;
        const Stage::Input *inCorners = nullptr, *inPixels = nullptr;
        GLint unit = 0; // of a picture
    };
    const Program* program = nullptr;
    Object corners, pixels;
    std::vector<Input> inputs;
};

using Bytes = std::vector<std::byte>;

template <class T> class Things { // by the numbers that the engine knows them by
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
    Things<Frame> frames; // 0 is the window's
    Things<Store> stores;
    Things<Bytes> buffers;
    Things<Array> arrays;
    Things<Linked> programs;
    Things<std::string> shaders; // their programs' names

    GLuint frame = 0, read = 0, store = 0, array = 0, program = 0, corners = 0, block = 0;
    std::array<GLuint, 16> units{}, filters{};
    std::size_t unit = 0;
    std::array<float, 4> colour{}; // to clear with
    GLenum over = GL_ONE, under = GL_ZERO, equation = GL_FUNC_ADD, nearer = GL_LESS;
    float constant = 0;
    bool blends = false, tests = false, culls = false, cuts = false, marks = false, writes = true;
    Box box;

    Pass pass;
    std::shared_ptr<const State> state; // of the last draw, while nothing has changed since
    std::vector<Bytes> old;             // buffers that were filled anew, but are still to be drawn
};

Machine* s_machine = nullptr;
Machine& Changed() // whoever changes something that draws depend on
{
    s_machine->state = nullptr;
    return *s_machine;
}

Target TargetOf(GLuint id)
{
    Machine& all = *s_machine;
    const Frame& frame = all.frames[id];
    const auto any = [](const Surface& surface) { return surface ? &surface : nullptr; };
    Target target;
    if (frame.colour)
        target.colour = any(all.textures[frame.colour].surface);
    target.depth = frame.depth ? any(all.textures[frame.depth].surface) : any(all.stores[frame.store].depth);
    target.marks = any(all.stores[frame.store].marks);
    return target;
}

template <class T> void Fill(const Surface& surface, const Box& box, T value)
{
    constexpr int ROWS = 32;
    Team::Run((box.top - box.bottom + ROWS - 1) / ROWS, [&](int piece) {
        for (int y = box.bottom + piece * ROWS; y < std::min(box.top, box.bottom + (piece + 1) * ROWS); ++y)
            std::fill(surface.row<T>(y) + box.left, surface.row<T>(y) + box.right, value);
    });
}

void Clear(GLbitfield what)
{
    Machine& all = *s_machine;
    all.pass.Finish();
    const Target target = TargetOf(all.frame);
    const Box box = all.cuts ? all.box.within(target.box()) : target.box();
    if (box.isEmpty())
        return;
    if (what & GL_COLOR_BUFFER_BIT && target.colour) {
        std::uint32_t colour = 0;
        for (int part = 0; part < 4; ++part)
            colour |= std::uint32_t(std::clamp(all.colour[std::size_t(part)], 0.0f, 1.0f) * 255 + 0.5f) << part * 8;
        if (target.colour->format() == Format::Rgba)
            Fill(*target.colour, box, colour);
        else
            Fill(*target.colour, box, std::uint16_t(colour));
    }
    if (what & GL_DEPTH_BUFFER_BIT && target.depth)
        Fill(*target.depth, box, 1.0f);
    if (what & GL_STENCIL_BUFFER_BIT && target.marks)
        Fill(*target.marks, box, std::uint8_t(0));
}

void TakeTextures()
{
    glGenTextures = [](GLsizei count, GLuint* ids) { s_machine->textures.Make(count, ids); };
    glDeleteTextures = [](GLsizei count, const GLuint* ids) {
        Changed().pass.Finish();
        s_machine->textures.Free(count, ids);
    };
    glActiveTexture = [](GLenum unit) { s_machine->unit = unit - GL_TEXTURE0; };
    glBindTexture = [](GLenum, GLuint id) {
        if (GLuint& bound = s_machine->units[s_machine->unit]; bound != id)
            Changed(), bound = id;
    };
    glTexStorage2D = [](GLenum, GLsizei, GLenum kind, GLsizei width, GLsizei height) {
        const Format format = kind == GL_RGBA8     ? Format::Rgba
                              : kind == GL_R8      ? Format::Grey
                              : kind == GL_RG8     ? Format::GreyAndGreen
                              : kind == GL_RGBA32F ? Format::Floats
                                                   : Format::Depth;
        s_machine->textures[s_machine->units[s_machine->unit]].surface = Surface(format, width, height);
    };
    glTexParameteri = [](GLenum, GLenum name, GLint value) {
        Texture& texture = s_machine->textures[s_machine->units[s_machine->unit]];
        (name == GL_TEXTURE_MIN_FILTER || name == GL_TEXTURE_MAG_FILTER ? texture.isLinear : texture.repeats) =
            value == GL_LINEAR || value == GL_REPEAT;
    };
    glPixelStorei = [](GLenum, GLint) {}; // rows come without gaps
    glTexSubImage2D = [](GLenum, GLint, GLint x, GLint y, GLsizei width, GLsizei height, GLenum, GLenum,
                         const void* pixels) {
        s_machine->pass.Finish();
        const Surface& surface = s_machine->textures[s_machine->units[s_machine->unit]].surface;
        const std::size_t size = Surface::SIZES[int(surface.format())], row = size * std::size_t(width);
        for (int i = 0; i < height; ++i)
            std::memcpy(surface.row<std::byte>(y + i) + size * std::size_t(x),
                        static_cast<const std::byte*>(pixels) + row * std::size_t(i), row);
    };
    glGenSamplers = [](GLsizei count, GLuint* ids) { s_machine->samplers.Make(count, ids); };
    glDeleteSamplers = [](GLsizei count, const GLuint* ids) { s_machine->samplers.Free(count, ids); };
    glBindSampler = [](GLuint unit, GLuint id) { Changed().filters[unit] = id; };
    glSamplerParameteri = [](GLuint id, GLenum name, GLint value) { // whether it compares is up to the program
        Sampler& sampler = Changed().samplers[id];
        if (name == GL_TEXTURE_MIN_FILTER || name == GL_TEXTURE_MAG_FILTER)
            sampler.isLinear = value == GL_LINEAR;
        else if (name == GL_TEXTURE_WRAP_S || name == GL_TEXTURE_WRAP_T)
            sampler.repeats = value == GL_REPEAT;
    };
}

void TakeTargets()
{
    glGenFramebuffers = [](GLsizei count, GLuint* ids) { s_machine->frames.Make(count, ids); };
    glDeleteFramebuffers = [](GLsizei count, const GLuint* ids) {
        s_machine->pass.Finish();
        s_machine->frames.Free(count, ids);
    };
    glBindFramebuffer = [](GLenum way, GLuint id) {
        s_machine->read = id;
        if (way == GL_FRAMEBUFFER)
            s_machine->frame = id;
    };
    glFramebufferTexture2D = [](GLenum, GLenum place, GLenum, GLuint texture, GLint) {
        Frame& frame = s_machine->frames[s_machine->frame];
        (place == GL_DEPTH_ATTACHMENT ? frame.depth : frame.colour) = texture;
    };
    glGenRenderbuffers = [](GLsizei count, GLuint* ids) { s_machine->stores.Make(count, ids); };
    glDeleteRenderbuffers = [](GLsizei count, const GLuint* ids) {
        s_machine->pass.Finish();
        s_machine->stores.Free(count, ids);
    };
    glBindRenderbuffer = [](GLenum, GLuint id) { s_machine->store = id; };
    glRenderbufferStorage = [](GLenum, GLenum, GLsizei width, GLsizei height) {
        s_machine->stores[s_machine->store] = {Surface(Format::Depth, width, height),
                                               Surface(Format::Marks, width, height)};
    };
    glFramebufferRenderbuffer = [](GLenum, GLenum, GLenum, GLuint id) {
        s_machine->frames[s_machine->frame].store = id;
    };
    glViewport = [](GLint, GLint, GLsizei, GLsizei) {}; // always the whole target
    glReadPixels = [](GLint x, GLint y, GLsizei width, GLsizei height, GLenum, GLenum, void* pixels) {
        s_machine->pass.Finish();
        const Target target = TargetOf(s_machine->read);
        for (int row = 0; row < height; ++row)
            std::memcpy(static_cast<std::uint32_t*>(pixels) + std::ptrdiff_t(row) * width,
                        target.colour->row<std::uint32_t>(y + row) + x, std::size_t(width) * 4);
    };
    glClearColor = [](GLfloat red, GLfloat green, GLfloat blue, GLfloat alpha) {
        s_machine->colour = {red, green, blue, alpha};
    };
    glClear = Clear;
    glFenceSync = [](GLenum, GLbitfield) {
        s_machine->pass.Finish();
        return GLsync(nullptr);
    };
    glClientWaitSync = [](GLsync, GLbitfield, GLuint64) { return GLenum(GL_ALREADY_SIGNALED); };
    glDeleteSync = [](GLsync) {};
}

bool* SwitchOf(GLenum name)
{
    Machine& all = Changed();
    switch (name) {
    case GL_BLEND: return &all.blends;
    case GL_DEPTH_TEST: return &all.tests;
    case GL_CULL_FACE: return &all.culls;
    case GL_SCISSOR_TEST: return &all.cuts;
    default: return &all.marks;
    }
}

void TakeSwitches()
{
    glEnable = [](GLenum name) { *SwitchOf(name) = true; };
    glDisable = [](GLenum name) { *SwitchOf(name) = false; };
    glDepthMask = [](GLboolean writes) { Changed().writes = writes; };
    glDepthFunc = [](GLenum kind) { Changed().nearer = kind; };
    glBlendFunc = [](GLenum over, GLenum under) { Changed().over = over, s_machine->under = under; };
    glBlendFuncSeparate = [](GLenum over, GLenum under, GLenum, GLenum) { glBlendFunc(over, under); };
    glBlendEquation = [](GLenum kind) { Changed().equation = kind; };
    glBlendColor = [](GLfloat, GLfloat, GLfloat, GLfloat alpha) { Changed().constant = alpha; };
    glScissor = [](GLint x, GLint y, GLsizei width, GLsizei height) { Changed().box = {x, y, x + width, y + height}; };
    glStencilFunc = [](GLenum, GLint, GLuint) {}; // always: only where nothing was drawn yet
    glStencilOp = [](GLenum, GLenum, GLenum) {};
}

// A buffer that was drawn from stays as it was until all is painted.
void FillBuffer(GLenum kind, GLsizeiptr size, const void* data, GLenum)
{
    Machine& all = *s_machine;
    const GLuint id = kind == GL_ARRAY_BUFFER     ? all.corners
                      : kind == GL_UNIFORM_BUFFER ? all.block
                                                  : all.arrays[all.array].indices;
    if (kind == GL_UNIFORM_BUFFER)
        all.state = nullptr;
    Bytes& bytes = all.buffers[id];
    if (all.pass.isEmpty())
        all.old.clear();
    else if (!bytes.empty())
        all.old.push_back(std::move(bytes));
    const auto* const first = static_cast<const std::byte*>(data);
    bytes.assign(first, first + size);
}

void DescribeSource(GLuint place, GLint count, GLenum type, GLboolean isShare, GLsizei stride, const void* offset)
{
    Machine& all = *s_machine;
    Array& array = all.arrays[all.array];
    Source& source = array.sources[place];
    source.kind = type == GL_FLOAT            ? Source::Kind::Float
                  : type == GL_SHORT          ? Source::Kind::Short
                  : type == GL_UNSIGNED_SHORT ? Source::Kind::UnsignedShort
                  : type == GL_BYTE           ? Source::Kind::Byte
                                              : Source::Kind::UnsignedByte;
    source.isShare = isShare;
    source.count = count;
    source.stride = stride;
    array.buffers[place] = all.corners;
    array.offsets[place] = reinterpret_cast<std::ptrdiff_t>(offset);
}

void TakeBuffers()
{
    glGenBuffers = [](GLsizei count, GLuint* ids) { s_machine->buffers.Make(count, ids); };
    glDeleteBuffers = [](GLsizei count, const GLuint* ids) {
        s_machine->pass.Finish();
        s_machine->buffers.Free(count, ids);
    };
    glBindBuffer = [](GLenum kind, GLuint id) {
        Machine& all = *s_machine;
        (kind == GL_ARRAY_BUFFER ? all.corners : all.arrays[all.array].indices) = id;
    };
    glBindBufferBase = [](GLenum, GLuint, GLuint id) { s_machine->block = id; };
    glBufferData = FillBuffer;
    glGenVertexArrays = [](GLsizei count, GLuint* ids) { s_machine->arrays.Make(count, ids); };
    glDeleteVertexArrays = [](GLsizei count, const GLuint* ids) { s_machine->arrays.Free(count, ids); };
    glBindVertexArray = [](GLuint id) { s_machine->array = id; };
    glEnableVertexAttribArray = [](GLuint) {};
    glVertexAttribDivisor = [](GLuint place, GLuint every) {
        s_machine->arrays[s_machine->array].sources[place].isPerInstance = every > 0;
    };
    glVertexAttribPointer = DescribeSource;
}

void Link(GLuint id)
{
    Linked& linked = s_machine->programs[id];
    if (!linked.program)
        return;
    linked.corners = Object(linked.program->corners);
    linked.pixels = Object(linked.program->pixels);
    const auto add = [&linked](const Stage& stage, const Stage::Input* Linked::Input::*place) {
        for (const Stage::Input& input : stage.inputs) {
            auto known = std::ranges::find(linked.inputs, input.name, &Linked::Input::name);
            if (known == linked.inputs.end())
                known = linked.inputs.insert(known, {.name = input.name});
            (*known).*place = &input;
        }
    };
    add(linked.program->corners, &Linked::Input::inCorners);
    add(linked.program->pixels, &Linked::Input::inPixels);
}

// Each number stands eight times in a row.
void Write(Object& object, const Stage::Input* input, const float* numbers, int count)
{
    if (!input)
        return;
    float* to = reinterpret_cast<float*>(static_cast<std::byte*>(object.data()) + input->offset);
    for (int i = 0; i < std::min(count, input->count); ++i)
        to = std::fill_n(to, 8, numbers[i]);
}

void SetNumbers(GLint place, const float* numbers, int count)
{
    if (place < 0)
        return;
    Linked& linked = Changed().programs[s_machine->program];
    const Linked::Input& input = linked.inputs[std::size_t(place)];
    Write(linked.corners, input.inCorners, numbers, count);
    Write(linked.pixels, input.inPixels, numbers, count);
}

void SetWhole(GLint place, GLint value)
{
    if (place < 0)
        return;
    Linked& linked = Changed().programs[s_machine->program];
    Linked::Input& input = linked.inputs[std::size_t(place)];
    input.unit = value;
    if (input.inPixels && input.inPixels->kind == Stage::Kind::Whole)
        std::memcpy(static_cast<std::byte*>(linked.pixels.data()) + input.inPixels->offset, &value, sizeof value);
}

void TakePrograms()
{
    glCreateShader = [](GLenum) {
        GLuint id = 0;
        s_machine->shaders.Make(1, &id);
        return id;
    };
    glShaderSource = [](GLuint id, GLsizei, const GLchar* const* texts, const GLint* lengths) {
        s_machine->shaders[id].assign(texts[1], std::size_t(lengths[1])); // its name, as a remark
    };
    glCompileShader = [](GLuint) {};
    glGetShaderiv = [](GLuint, GLenum, GLint* value) { *value = 1; };
    glDeleteShader = [](GLuint) {};
    glDetachShader = [](GLuint, GLuint id) { s_machine->shaders.Free(1, &id); };
    glReleaseShaderCompiler = [] {};
    glCreateProgram = [] {
        GLuint id = 0;
        s_machine->programs.Make(1, &id);
        return id;
    };
    glDeleteProgram = [](GLuint id) { s_machine->programs.Free(1, &id); };
    glAttachShader = [](GLuint id, GLuint shader) {
        const std::string& name = s_machine->shaders[shader];
        const Program*& program = s_machine->programs[id].program;
        program = FindProgram(name);
        if (!program)
            WriteLog(LogKind::Error, "the processor knows no program called \"" + name + "\"");
    };
    glLinkProgram = Link;
    glUseProgram = [](GLuint id) { Changed().program = id; };
    glGetUniformBlockIndex = [](GLuint, const GLchar*) { return GLuint(0); }; // there is only one
    glUniformBlockBinding = [](GLuint, GLuint, GLuint) {};
    glGetUniformLocation = [](GLuint id, const GLchar* name) {
        const auto& inputs = s_machine->programs[id].inputs;
        const auto known = std::ranges::find(inputs, name, &Linked::Input::name);
        return known == inputs.end() ? -1 : GLint(known - inputs.begin());
    };
    glUniform1i = SetWhole;
    glUniform1f = [](GLint place, GLfloat value) { SetNumbers(place, &value, 1); };
    glUniform2fv = [](GLint place, GLsizei count, const GLfloat* values) { SetNumbers(place, values, 2 * count); };
    glUniform3fv = [](GLint place, GLsizei count, const GLfloat* values) { SetNumbers(place, values, 3 * count); };
    glUniform4fv = [](GLint place, GLsizei count, const GLfloat* values) { SetNumbers(place, values, 4 * count); };
    glUniformMatrix3fv = [](GLint place, GLsizei, GLboolean, const GLfloat* values) { SetNumbers(place, values, 9); };
    glUniformMatrix4fv = [](GLint place, GLsizei, GLboolean, const GLfloat* values) { SetNumbers(place, values, 16); };
}

Reader ReaderOf(std::size_t unit)
{
    Machine& all = *s_machine;
    const Texture& texture = all.textures[all.units[unit]];
    if (all.filters[unit] == 0)
        return {&texture.surface, texture.isLinear, texture.repeats};
    const Sampler& sampler = all.samplers[all.filters[unit]];
    return {&texture.surface, sampler.isLinear, sampler.repeats};
}

Blend PresentBlend()
{
    const Machine& all = *s_machine;
    if (!all.blends)
        return Blend::None;
    if (all.equation == GL_MIN)
        return Blend::Darkest;
    return all.over == GL_SRC_ALPHA ? Blend::Alpha : all.over == GL_CONSTANT_ALPHA ? Blend::Constant : Blend::Multiply;
}

std::shared_ptr<const State> PresentState(const Target& target)
{
    Machine& all = *s_machine;
    if (all.state)
        return all.state;
    Linked& linked = all.programs[all.program];
    for (const Linked::Input& input : linked.inputs) {
        if (input.name == "Inputs") {
            const Bytes& block = all.buffers[all.block];
            const auto* const numbers = reinterpret_cast<const float*>(block.data());
            Write(linked.corners, input.inCorners, numbers, int(block.size() / 4));
            Write(linked.pixels, input.inPixels, numbers, int(block.size() / 4));
        }
        const auto bind = [&input](Object& object, const Stage::Input* place) {
            if (place && place->kind == Stage::Kind::Reader) {
                const Reader reader = ReaderOf(std::size_t(input.unit));
                std::memcpy(static_cast<std::byte*>(object.data()) + place->offset, &reader, sizeof reader);
            }
        };
        bind(linked.corners, input.inCorners);
        bind(linked.pixels, input.inPixels);
    }
    State state{.program = linked.program, .corners = linked.corners, .pixels = linked.pixels};
    state.blend = PresentBlend();
    state.depth = !all.tests ? Depth::Any : all.nearer == GL_GREATER ? Depth::Farther : Depth::Nearer;
    state.writesDepth = all.tests && all.writes;
    state.culls = all.culls;
    state.marks = all.marks;
    state.constant = all.constant;
    state.box = all.cuts ? all.box : target.box();
    return all.state = std::make_shared<const State>(std::move(state));
}

void Add(bool hasIndices, std::size_t first, GLsizei count, GLsizei instances)
{
    Machine& all = *s_machine;
    if (!all.programs[all.program].program)
        return;
    const Target target = TargetOf(all.frame);
    all.pass.Aim(target);
    const Array& array = all.arrays[all.array];
    Draw draw{.state = PresentState(target),
              .sources = array.sources,
              .first = int(first),
              .count = count,
              .instances = instances};
    for (std::size_t i = 0; i < array.sources.size(); ++i)
        if (array.buffers[i])
            draw.sources[i].first = all.buffers[array.buffers[i]].data() + array.offsets[i];
    if (hasIndices)
        draw.indices = reinterpret_cast<const std::uint32_t*>(all.buffers[array.indices].data());
    all.pass.Add(draw);
}

void TakeDrawing()
{
    glDrawArrays = [](GLenum, GLint first, GLsizei count) { Add(false, std::size_t(first), count, 1); };
    glDrawElements = [](GLenum, GLsizei count, GLenum, const void* offset) {
        Add(true, reinterpret_cast<std::size_t>(offset) / 4, count, 1);
    };
    glDrawElementsInstanced = [](GLenum, GLsizei count, GLenum, const void* offset, GLsizei instances) {
        Add(true, reinterpret_cast<std::size_t>(offset) / 4, count, instances);
    };
}
} // namespace

bool Card::isNeeded()
{
#if defined(__linux__) && defined(__x86_64__)
    if (!__builtin_cpu_supports("avx2") || !__builtin_cpu_supports("fma"))
        return false;
    if (const char* const wish = std::getenv("CARD")) // for comparisons
        return std::string_view(wish) == "own";
    std::error_code none;
    return !std::filesystem::exists("/dev/dri", none) && !std::filesystem::exists("/dev/nvidiactl", none);
#else
    return false;
#endif
}

void Card::Open(int width, int height, bool hasDepth)
{
    delete s_machine;
    s_machine = new Machine;
    TakeTextures();
    TakeTargets();
    TakeSwitches();
    TakeBuffers();
    TakePrograms();
    TakeDrawing();
    Frame window;
    s_machine->textures.Make(1, &window.colour);
    if (hasDepth)
        s_machine->stores.Make(1, &window.store);
    s_machine->frames[0] = window;
    SetSize(width, height);
}

void Card::Close() { delete std::exchange(s_machine, nullptr); }
bool Card::isOpen() { return s_machine; }

void Card::SetSize(int width, int height)
{
    const Frame& window = s_machine->frames[0];
    s_machine->pass.Finish();
    s_machine->textures[window.colour].surface = Surface(Format::Rgba, width, height);
    if (window.store)
        s_machine->stores[window.store] = {Surface(Format::Depth, width, height),
                                           Surface(Format::Marks, width, height)};
}

void Card::Copy(void* pixels, int row, Order order)
{
    constexpr int ROWS = 32;
    s_machine->pass.Finish();
    const Surface& picture = s_machine->textures[s_machine->frames[0].colour].surface;
    Team::Run((picture.height() + ROWS - 1) / ROWS, [&](int piece) {
        for (int y = piece * ROWS; y < std::min(picture.height(), (piece + 1) * ROWS); ++y) {
            const auto* const from = picture.row<std::uint32_t>(picture.height() - 1 - y);
            auto* const to =
                reinterpret_cast<std::uint32_t*>(static_cast<std::byte*>(pixels) + std::ptrdiff_t(y) * row);
            for (int x = 0; x < picture.width(); ++x) // nobody sees through a window
                to[x] = 0xff000000 |
                        (order == Order::Rgba ? from[x]
                                              : (from[x] & 0xff00) | (from[x] & 0xff) << 16 | (from[x] >> 16 & 0xff));
        }
    });
}
} // namespace engine::card
