#include <algorithm>
#include <cstring>
#include <utility>

#include "engine/base/ThreadPool.h"
#include "engine/softgl/Context.h"

// OpenGL functions for textures, targets and buffers.
namespace engine::softgl {
Target TargetOf(GLuint id)
{
    Context& all = *s_context;
    const Frame& frame = all.frames[id];
    const auto any = [](const Surface& surface) { return surface ? &surface : nullptr; };
    Target target;
    if (frame.colour)
        target.colour = any(all.textures[frame.colour].surface);
    target.depth = frame.depth ? any(all.textures[frame.depth].surface) : any(all.renderbuffers[frame.store].depth);
    target.marks = any(all.renderbuffers[frame.store].marks);
    return target;
}

namespace {
template <class T> void Fill(const Surface& surface, const Box& box, T value)
{
    constexpr int ROWS = 32;
    ThreadPool::ParallelFor((box.top - box.bottom + ROWS - 1) / ROWS, [&](int piece) {
        for (int y = box.bottom + piece * ROWS; y < std::min(box.top, box.bottom + (piece + 1) * ROWS); ++y)
            std::fill(surface.row<T>(y) + box.left, surface.row<T>(y) + box.right, value);
    });
}

void Clear(GLbitfield what)
{
    Context& all = *s_context;
    all.pass.Finish();
    const Target target = TargetOf(all.frame);
    const Box box = all.scissors ? all.box.within(target.box()) : target.box();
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

void InstallTextureCalls()
{
    glGenTextures = [](GLsizei count, GLuint* ids) { s_context->textures.Make(count, ids); };
    glDeleteTextures = [](GLsizei count, const GLuint* ids) {
        Changed().pass.Finish();
        s_context->textures.Free(count, ids);
    };
    glActiveTexture = [](GLenum unit) { s_context->unit = unit - GL_TEXTURE0; };
    glBindTexture = [](GLenum, GLuint id) {
        if (GLuint& bound = s_context->units[s_context->unit]; bound != id)
            Changed(), bound = id;
    };
    glTexStorage2D = [](GLenum, GLsizei levels, GLenum kind, GLsizei width, GLsizei height) {
        Expect(levels == 1 && (kind == GL_RGBA8 || kind == GL_R8 || kind == GL_RG8 || kind == GL_RGBA32F ||
                               kind == GL_DEPTH_COMPONENT16),
               "glTexStorage2D");
        const Format format = kind == GL_RGBA8     ? Format::Rgba
                              : kind == GL_R8      ? Format::Grey
                              : kind == GL_RG8     ? Format::GreyAndGreen
                              : kind == GL_RGBA32F ? Format::Floats
                                                   : Format::Depth;
        s_context->textures[s_context->units[s_context->unit]].surface = Surface(format, width, height);
    };
    glTexParameteri = [](GLenum, GLenum name, GLint value) {
        Texture& texture = s_context->textures[s_context->units[s_context->unit]];
        (name == GL_TEXTURE_MIN_FILTER || name == GL_TEXTURE_MAG_FILTER ? texture.isLinear : texture.repeats) =
            value == GL_LINEAR || value == GL_REPEAT;
    };
    glPixelStorei = [](GLenum, GLint) {}; // rows have no gaps
    glTexSubImage2D = [](GLenum, GLint, GLint x, GLint y, GLsizei width, GLsizei height, GLenum, GLenum,
                         const void* pixels) {
        s_context->pass.Finish();
        const Surface& surface = s_context->textures[s_context->units[s_context->unit]].surface;
        const std::size_t size = Surface::SIZES[int(surface.format())], row = size * std::size_t(width);
        for (int i = 0; i < height; ++i)
            std::memcpy(surface.row<std::byte>(y + i) + size * std::size_t(x),
                        static_cast<const std::byte*>(pixels) + row * std::size_t(i), row);
    };
    glGenSamplers = [](GLsizei count, GLuint* ids) { s_context->samplers.Make(count, ids); };
    glDeleteSamplers = [](GLsizei count, const GLuint* ids) { s_context->samplers.Free(count, ids); };
    glBindSampler = [](GLuint unit, GLuint id) { Changed().filters[unit] = id; };
    glSamplerParameteri = [](GLuint id, GLenum name, GLint value) { // the program determines whether it compares
        Sampler& sampler = Changed().samplers[id];
        if (name == GL_TEXTURE_MIN_FILTER || name == GL_TEXTURE_MAG_FILTER)
            sampler.isLinear = value == GL_LINEAR;
        else if (name == GL_TEXTURE_WRAP_S || name == GL_TEXTURE_WRAP_T)
            sampler.repeats = value == GL_REPEAT;
    };
}

void InstallTargetCalls()
{
    glGenFramebuffers = [](GLsizei count, GLuint* ids) { s_context->frames.Make(count, ids); };
    glDeleteFramebuffers = [](GLsizei count, const GLuint* ids) {
        s_context->pass.Finish();
        s_context->frames.Free(count, ids);
    };
    glBindFramebuffer = [](GLenum way, GLuint id) {
        s_context->read = id;
        if (way == GL_FRAMEBUFFER)
            s_context->frame = id;
    };
    glFramebufferTexture2D = [](GLenum, GLenum place, GLenum, GLuint texture, GLint) {
        Frame& frame = s_context->frames[s_context->frame];
        (place == GL_DEPTH_ATTACHMENT ? frame.depth : frame.colour) = texture;
    };
    glGenRenderbuffers = [](GLsizei count, GLuint* ids) { s_context->renderbuffers.Make(count, ids); };
    glDeleteRenderbuffers = [](GLsizei count, const GLuint* ids) {
        s_context->pass.Finish();
        s_context->renderbuffers.Free(count, ids);
    };
    glBindRenderbuffer = [](GLenum, GLuint id) { s_context->store = id; };
    glRenderbufferStorage = [](GLenum, GLenum, GLsizei width, GLsizei height) {
        s_context->renderbuffers[s_context->store] = {Surface(Format::Depth, width, height),
                                                      Surface(Format::Stencil, width, height)};
    };
    glFramebufferRenderbuffer = [](GLenum, GLenum, GLenum, GLuint id) {
        s_context->frames[s_context->frame].store = id;
    };
    glViewport = [](GLint x, GLint y, GLsizei width, GLsizei height) { // always the whole target
        Expect(Box{x, y, width, height} == TargetOf(s_context->frame).box(), "glViewport");
    };
    glReadPixels = [](GLint x, GLint y, GLsizei width, GLsizei height, GLenum, GLenum, void* pixels) {
        s_context->pass.Finish();
        const Target target = TargetOf(s_context->read);
        for (int row = 0; row < height; ++row)
            std::memcpy(static_cast<std::uint32_t*>(pixels) + std::ptrdiff_t(row) * width,
                        target.colour->row<std::uint32_t>(y + row) + x, std::size_t(width) * 4);
    };
    glClearColor = [](GLfloat red, GLfloat green, GLfloat blue, GLfloat alpha) {
        s_context->colour = {red, green, blue, alpha};
    };
    glClear = Clear;
    glFenceSync = [](GLenum, GLbitfield) {
        s_context->pass.Finish();
        return GLsync(nullptr);
    };
    glClientWaitSync = [](GLsync, GLbitfield, GLuint64) { return GLenum(GL_ALREADY_SIGNALED); };
    glDeleteSync = [](GLsync) {};
}

// Keeps the old content of a buffer until everything drawn from it has been painted.
void FillBuffer(GLenum kind, GLsizeiptr size, const void* data, GLenum)
{
    Context& all = *s_context;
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
    Context& all = *s_context;
    VertexArray& array = all.arrays[all.array];
    Source& source = array.sources[place];
    Expect(type == GL_FLOAT || type == GL_SHORT || type == GL_UNSIGNED_SHORT || type == GL_BYTE ||
               type == GL_UNSIGNED_BYTE,
           "glVertexAttribPointer");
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

void InstallBufferCalls()
{
    glGenBuffers = [](GLsizei count, GLuint* ids) { s_context->buffers.Make(count, ids); };
    glDeleteBuffers = [](GLsizei count, const GLuint* ids) {
        s_context->pass.Finish();
        s_context->buffers.Free(count, ids);
    };
    glBindBuffer = [](GLenum kind, GLuint id) {
        Context& all = *s_context;
        (kind == GL_ARRAY_BUFFER ? all.corners : all.arrays[all.array].indices) = id;
    };
    glBindBufferBase = [](GLenum, GLuint, GLuint id) { s_context->block = id; };
    glBufferData = FillBuffer;
    glGenVertexArrays = [](GLsizei count, GLuint* ids) { s_context->arrays.Make(count, ids); };
    glDeleteVertexArrays = [](GLsizei count, const GLuint* ids) { s_context->arrays.Free(count, ids); };
    glBindVertexArray = [](GLuint id) { s_context->array = id; };
    glEnableVertexAttribArray = [](GLuint) {};
    glVertexAttribDivisor = [](GLuint place, GLuint every) {
        s_context->arrays[s_context->array].sources[place].isPerInstance = every > 0;
    };
    glVertexAttribPointer = DescribeSource;
}

} // namespace

void InstallMemoryCalls()
{
    InstallTextureCalls();
    InstallTargetCalls();
    InstallBufferCalls();
}
} // namespace engine::softgl
