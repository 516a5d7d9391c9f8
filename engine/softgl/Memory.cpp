/*
 * Implements the OpenGL calls that create, bind, fill, clear and read back textures, framebuffers
 * and buffers, as function pointers that work on the tables in s_context. Bindings are ids, and
 * TargetOf turns a framebuffer id into pointers to its surfaces. Draw calls wait in context.pass
 * with raw pointers to surfaces and buffer bytes, so clearing, reading pixels, overwriting texels
 * and deleting textures, renderbuffers or buffers finish the pass first. FillBuffer moves the old
 * bytes aside instead, which lets the pass go on collecting. InstallMemoryCalls must run before
 * these calls are used.
 */
#include <algorithm>
#include <cstring>
#include <utility>

#include "engine/base/ThreadPool.h"
#include "engine/softgl/Context.h"

// OpenGL functions for textures, framebuffers and buffers.
namespace engine::softgl {
// Leaves a pointer null where no surface has been allocated. The pointers lead to surfaces owned
// by the context, so they must not be used after the texture or renderbuffer is deleted.
Target TargetOf(GLuint id)
{
    Context& context = *s_context;
    const Framebuffer& framebuffer = context.framebuffers[id];
    const auto existing = [](const Surface& surface) { return surface ? &surface : nullptr; };
    Target target;
    if (framebuffer.colour)
        target.colour = existing(context.textures[framebuffer.colour].surface);
    // A depth texture takes precedence over the renderbuffer's depth, while the stencil comes from
    // the renderbuffer in both cases.
    target.depth = framebuffer.depth ? existing(context.textures[framebuffer.depth].surface)
                                     : existing(context.renderbuffers[framebuffer.renderbuffer].depth);
    target.stencil = existing(context.renderbuffers[framebuffer.renderbuffer].stencil);
    return target;
}

namespace {
// T must be as large as a texel of the surface, because the columns of the box are counted in
// units of T.
template <class T> void Fill(const Surface& surface, const Box& box, T value)
{
    // The pieces don't overlap, so the threads need no lock. Their number rounds up: 100 rows from
    // bottom 0 make (100 + 31) / 32 = 4 pieces, and std::min cuts the last one to rows 96 to 99.
    constexpr int ROWS = 32;
    ThreadPool::ParallelFor((box.top - box.bottom + ROWS - 1) / ROWS, [&](int piece) {
        for (int y = box.bottom + piece * ROWS; y < std::min(box.top, box.bottom + (piece + 1) * ROWS); ++y)
            std::fill(surface.row<T>(y) + box.left, surface.row<T>(y) + box.right, value);
    });
}

void Clear(GLbitfield what)
{
    Context& context = *s_context;
    // Waiting draw calls were issued before the clear, so they must reach the surfaces first;
    // otherwise they would be drawn over the cleared picture.
    context.pass.Finish();
    const Target target = TargetOf(context.framebuffer);
    const Box box = context.testsScissor ? context.scissor.clippedTo(target.box()) : target.box();
    // Covers a scissor outside the target as well as a framebuffer with neither colour nor depth,
    // whose box is empty.
    if (box.isEmpty())
        return;
    if (what & GL_COLOR_BUFFER_BIT && target.colour) {
        std::uint32_t colour = 0;
        // Packs red into the lowest byte and alpha into the highest. Adding 0.5 rounds to the
        // nearest step, so 0.5 becomes 127.5 + 0.5 = 128. The clamp keeps a part from spilling
        // into the next byte.
        for (int part = 0; part < 4; ++part)
            colour |= std::uint32_t(std::clamp(context.clearColour[std::size_t(part)], 0.0f, 1.0f) * 255 + 0.5f)
                      << part * 8;
        if (target.colour->format() == Format::Rgba)
            Fill(*target.colour, box, colour);
        else
            Fill(*target.colour, box, std::uint16_t(colour));
    }
    // Depths are floats in memory. They are cleared to 1 and the stencil to 0, without reading a
    // clear value from the context.
    if (what & GL_DEPTH_BUFFER_BIT && target.depth)
        Fill(*target.depth, box, 1.0f);
    if (what & GL_STENCIL_BUFFER_BIT && target.stencil)
        Fill(*target.stencil, box, std::uint8_t(0));
}

void InstallTextureCalls()
{
    glGenTextures = [](GLsizei count, GLuint* ids) { s_context->textures.Make(count, ids); };
    glDeleteTextures = [](GLsizei count, const GLuint* ids) {
        // Waiting draw calls may refer to the surfaces of these textures, so they run before the
        // memory goes.
        ModifyState().pass.Finish();
        s_context->textures.Free(count, ids);
    };
    glActiveTexture = [](GLenum unit) { s_context->activeUnit = unit - GL_TEXTURE0; };
    glBindTexture = [](GLenum, GLuint id) {
        // Binding the same id again skips ModifyState, which otherwise runs before the binding
        // changes.
        if (GLuint& bound = s_context->boundTextures[s_context->activeUnit]; bound != id)
            ModifyState(), bound = id;
    };
    glTexStorage2D = [](GLenum, GLsizei levels, GLenum kind, GLsizei width, GLsizei height) {
        Expect(levels == 1 && (kind == GL_RGBA8 || kind == GL_R8 || kind == GL_RG8 || kind == GL_RGBA32F ||
                               kind == GL_DEPTH_COMPONENT16),
               "glTexStorage2D");
        // The last branch needs no test, as depth is the one accepted kind left. It is stored as
        // 32-bit floats, which Clear and the samplers rely on, although the caller asks for 16
        // bits.
        const Format format = kind == GL_RGBA8     ? Format::Rgba
                              : kind == GL_R8      ? Format::Grey
                              : kind == GL_RG8     ? Format::GreyAndGreen
                              : kind == GL_RGBA32F ? Format::Floats
                                                   : Format::Depth;
        // The storage goes to the texture bound to the active unit, so that binding must come
        // first.
        s_context->textures[s_context->boundTextures[s_context->activeUnit]].surface = Surface(format, width, height);
    };
    glTexParameteri = [](GLenum, GLenum name, GLint value) {
        // Both filters share one flag and both wrap directions another, so the last call decides.
        // One comparison serves both flags, since a filter is never GL_REPEAT and a wrap mode
        // never GL_LINEAR.
        Texture& texture = s_context->textures[s_context->boundTextures[s_context->activeUnit]];
        (name == GL_TEXTURE_MIN_FILTER || name == GL_TEXTURE_MAG_FILTER ? texture.isLinear : texture.repeats) =
            value == GL_LINEAR || value == GL_REPEAT;
    };
    glPixelStorei = [](GLenum, GLint) {}; // rows have no gaps
    glTexSubImage2D = [](GLenum, GLint, GLint x, GLint y, GLsizei width, GLsizei height, GLenum, GLenum,
                         const void* pixels) {
        // Draw calls that are still waiting must see the old texels.
        s_context->pass.Finish();
        const Surface& surface = s_context->textures[s_context->boundTextures[s_context->activeUnit]].surface;
        // Texels are copied unconverted, so the caller's data must already have the surface's
        // memory format. Rows follow each other without padding: five texels of two bytes put the
        // next row at byte 10, not at 12 as OpenGL's default alignment would.
        const std::size_t size = Surface::SIZES[int(surface.format())], row = size * std::size_t(width);
        for (int i = 0; i < height; ++i)
            std::memcpy(surface.row<std::byte>(y + i) + size * std::size_t(x),
                        static_cast<const std::byte*>(pixels) + row * std::size_t(i), row);
    };
    glGenSamplers = [](GLsizei count, GLuint* ids) { s_context->samplers.Make(count, ids); };
    glDeleteSamplers = [](GLsizei count, const GLuint* ids) { s_context->samplers.Free(count, ids); };
    glBindSampler = [](GLuint unit, GLuint id) { ModifyState().boundSamplers[unit] = id; };
    glSamplerParameteri = [](GLuint id, GLenum name, GLint value) { // the program determines whether it compares
        Sampler& sampler = ModifyState().samplers[id];
        if (name == GL_TEXTURE_MIN_FILTER || name == GL_TEXTURE_MAG_FILTER)
            sampler.isLinear = value == GL_LINEAR;
        else if (name == GL_TEXTURE_WRAP_S || name == GL_TEXTURE_WRAP_T)
            sampler.repeats = value == GL_REPEAT;
    };
}

void InstallFramebufferCalls()
{
    glGenFramebuffers = [](GLsizei count, GLuint* ids) { s_context->framebuffers.Make(count, ids); };
    glDeleteFramebuffers = [](GLsizei count, const GLuint* ids) {
        s_context->pass.Finish();
        s_context->framebuffers.Free(count, ids);
    };
    glBindFramebuffer = [](GLenum target, GLuint id) {
        // GL_READ_FRAMEBUFFER changes only what glReadPixels reads. Binding doesn't execute the
        // waiting draw calls; Pass::SetTarget does so once it is given a different target.
        s_context->readFramebuffer = id;
        if (target == GL_FRAMEBUFFER)
            s_context->framebuffer = id;
    };
    glFramebufferTexture2D = [](GLenum, GLenum attachment, GLenum, GLuint texture, GLint) {
        // Attaches to the framebuffer bound for drawing. Texture 0 detaches, because TargetOf
        // takes 0 as no attachment.
        Framebuffer& framebuffer = s_context->framebuffers[s_context->framebuffer];
        (attachment == GL_DEPTH_ATTACHMENT ? framebuffer.depth : framebuffer.colour) = texture;
    };
    glGenRenderbuffers = [](GLsizei count, GLuint* ids) { s_context->renderbuffers.Make(count, ids); };
    glDeleteRenderbuffers = [](GLsizei count, const GLuint* ids) {
        // The renderbuffers own depth and stencil surfaces that the target of the pass may point
        // to.
        s_context->pass.Finish();
        s_context->renderbuffers.Free(count, ids);
    };
    glBindRenderbuffer = [](GLenum, GLuint id) { s_context->renderbuffer = id; };
    glRenderbufferStorage = [](GLenum, GLenum, GLsizei width, GLsizei height) {
        // The requested format is ignored: a renderbuffer gets both surfaces, and TargetOf takes
        // the stencil from there.
        s_context->renderbuffers[s_context->renderbuffer] = {Surface(Format::Depth, width, height),
                                                             Surface(Format::Stencil, width, height)};
    };
    glFramebufferRenderbuffer = [](GLenum, GLenum, GLenum, GLuint id) {
        s_context->framebuffers[s_context->framebuffer].renderbuffer = id;
    };
    glViewport = [](GLint x, GLint y, GLsizei width, GLsizei height) { // always the whole target
        // Nothing is stored. The box comes from the attachments, so they need their storage before
        // this call.
        Expect(Box{x, y, width, height} == TargetOf(s_context->framebuffer).box(), "glViewport");
    };
    glReadPixels = [](GLint x, GLint y, GLsizei width, GLsizei height, GLenum, GLenum, void* pixels) {
        s_context->pass.Finish();
        // Reads from the framebuffer bound for reading, which must have a colour surface with four
        // bytes per texel. The rows are written without gaps, beginning with row y.
        const Target target = TargetOf(s_context->readFramebuffer);
        for (int row = 0; row < height; ++row)
            std::memcpy(static_cast<std::uint32_t*>(pixels) + std::ptrdiff_t(row) * width,
                        target.colour->row<std::uint32_t>(y + row) + x, std::size_t(width) * 4);
    };
    glClearColor = [](GLfloat red, GLfloat green, GLfloat blue, GLfloat alpha) {
        s_context->clearColour = {red, green, blue, alpha};
    };
    glClear = Clear;
    glFenceSync = [](GLenum, GLbitfield) {
        // Once the pass is finished there is nothing left to wait for, so a null fence is enough
        // and glClientWaitSync can report success at once.
        s_context->pass.Finish();
        return GLsync(nullptr);
    };
    glClientWaitSync = [](GLsync, GLbitfield, GLuint64) { return GLenum(GL_ALREADY_SIGNALED); };
    glDeleteSync = [](GLsync) {};
}

// Keeps the old content of a buffer until all draw calls that use it have been executed.
void FillBuffer(GLenum kind, GLsizeiptr size, const void* data, GLenum)
{
    Context& context = *s_context;
    // The index buffer belongs to the current vertex array, so the right one must be bound before
    // its indices are filled.
    const GLuint id = kind == GL_ARRAY_BUFFER     ? context.vertexBuffer
                      : kind == GL_UNIFORM_BUFFER ? context.uniformBuffer
                                                  : context.vertexArrays[context.vertexArray].indexBuffer;
    // A pipeline state contains the uniform values, so new uniform data calls for a new state.
    if (kind == GL_UNIFORM_BUFFER)
        context.pipelineState = nullptr;
    Bytes& bytes = context.buffers[id];
    // With no draw call waiting, nothing refers to the replaced contents any more and they can go.
    // Otherwise the bytes are moved rather than copied, because the waiting calls point straight
    // at them and assign would overwrite them.
    if (context.pass.isEmpty())
        context.replacedBuffers.clear();
    else if (!bytes.empty())
        context.replacedBuffers.push_back(std::move(bytes));
    const auto* const first = static_cast<const std::byte*>(data);
    bytes.assign(first, first + size);
}

void SetVertexAttribute(GLuint location, GLint count, GLenum type, GLboolean isNormalised, GLsizei stride,
                        const void* offset)
{
    Context& context = *s_context;
    VertexArray& array = context.vertexArrays[context.vertexArray];
    VertexAttribute& attribute = array.attributes[location];
    Expect(type == GL_FLOAT || type == GL_SHORT || type == GL_UNSIGNED_SHORT || type == GL_BYTE ||
               type == GL_UNSIGNED_BYTE,
           "glVertexAttribPointer");
    attribute.type = type == GL_FLOAT            ? VertexAttribute::Type::Float
                     : type == GL_SHORT          ? VertexAttribute::Type::Short
                     : type == GL_UNSIGNED_SHORT ? VertexAttribute::Type::UnsignedShort
                     : type == GL_BYTE           ? VertexAttribute::Type::Byte
                                                 : VertexAttribute::Type::UnsignedByte;
    // The flag isPerInstance is left alone, so glVertexAttribDivisor may come before or after this
    // call.
    attribute.isNormalised = isNormalised;
    attribute.count = count;
    attribute.stride = stride;
    // Keeps the id and offset rather than an address, as FillBuffer may give the buffer other
    // memory later.
    array.buffers[location] = context.vertexBuffer;
    // OpenGL passes this byte offset in the form of a pointer.
    array.offsets[location] = reinterpret_cast<std::ptrdiff_t>(offset);
}

void InstallBufferCalls()
{
    glGenBuffers = [](GLsizei count, GLuint* ids) { s_context->buffers.Make(count, ids); };
    glDeleteBuffers = [](GLsizei count, const GLuint* ids) {
        // Waiting draw calls hold pointers into these buffers.
        s_context->pass.Finish();
        s_context->buffers.Free(count, ids);
    };
    glBindBuffer = [](GLenum kind, GLuint id) {
        Context& context = *s_context;
        (kind == GL_ARRAY_BUFFER ? context.vertexBuffer : context.vertexArrays[context.vertexArray].indexBuffer) = id;
    };
    // There is a single uniform binding, whatever the index. It also selects the buffer that
    // FillBuffer writes for GL_UNIFORM_BUFFER.
    glBindBufferBase = [](GLenum, GLuint, GLuint id) { s_context->uniformBuffer = id; };
    glBufferData = FillBuffer;
    glGenVertexArrays = [](GLsizei count, GLuint* ids) { s_context->vertexArrays.Make(count, ids); };
    glDeleteVertexArrays = [](GLsizei count, const GLuint* ids) { s_context->vertexArrays.Free(count, ids); };
    glBindVertexArray = [](GLuint id) { s_context->vertexArray = id; };
    glEnableVertexAttribArray = [](GLuint) {};
    glVertexAttribDivisor = [](GLuint location, GLuint divisor) {
        s_context->vertexArrays[s_context->vertexArray].attributes[location].isPerInstance = divisor > 0;
    };
    glVertexAttribPointer = SetVertexAttribute;
}

} // namespace

void InstallMemoryCalls()
{
    InstallTextureCalls();
    InstallFramebufferCalls();
    InstallBufferCalls();
}
} // namespace engine::softgl
