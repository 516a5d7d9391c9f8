#include <algorithm>
#include <cstring>
#include <utility>

#include "engine/base/Log.h"
#include "engine/softgl/Context.h"

// OpenGL functions for state, programs and drawing.
namespace engine::softgl {
namespace {
bool* SwitchOf(GLenum name)
{
    Context& context = ModifyState();
    switch (name) {
    case GL_BLEND: return &context.blends;
    case GL_DEPTH_TEST: return &context.testsDepth;
    case GL_CULL_FACE: return &context.cullsBackFaces;
    case GL_SCISSOR_TEST: return &context.testsScissor;
    case GL_STENCIL_TEST: return &context.testsStencil;
    default: ReportUnsupported("glEnable"); return &context.unsupported;
    }
}

void InstallStateCalls()
{
    glEnable = [](GLenum name) { *SwitchOf(name) = true; };
    glDisable = [](GLenum name) { *SwitchOf(name) = false; };
    glDepthMask = [](GLboolean writes) { ModifyState().writesDepth = writes; };
    glDepthFunc = [](GLenum kind) {
        Expect(kind == GL_LESS || kind == GL_GREATER, "glDepthFunc");
        ModifyState().depthFunction = kind;
    };
    glBlendFunc = [](GLenum source, GLenum destination) {
        Expect((source == GL_SRC_ALPHA && destination == GL_ONE_MINUS_SRC_ALPHA) ||
                   (source == GL_ZERO && destination == GL_SRC_COLOR),
               "glBlendFunc");
        ModifyState().blendFactor = source;
    };
    glBlendFuncSeparate = [](GLenum source, GLenum destination, GLenum, GLenum) { glBlendFunc(source, destination); };
    glBlendEquation = [](GLenum kind) {
        Expect(kind == GL_FUNC_ADD || kind == GL_MIN, "glBlendEquation");
        ModifyState().blendEquation = kind;
    };
    glScissor = [](GLint x, GLint y, GLsizei width, GLsizei height) {
        ModifyState().scissor = {x, y, x + width, y + height};
    };
    glStencilFunc = [](GLenum kind, GLint value, GLuint) { // draws only where nothing has been drawn yet
        Expect(kind == GL_EQUAL && value == 0, "glStencilFunc");
    };
    glStencilOp = [](GLenum, GLenum, GLenum drawn) { Expect(drawn == GL_INCR, "glStencilOp"); };
}

void Link(GLuint id)
{
    LinkedProgram& linked = s_context->programs[id];
    if (!linked.program)
        return;
    linked.vertex = ShaderInstance(linked.program->vertex);
    linked.fragment = ShaderInstance(linked.program->fragment);
    const auto add = [&linked](const Stage& stage, const Stage::Uniform* LinkedProgram::Uniform::*half) {
        for (const Stage::Uniform& uniform : stage.uniforms) {
            auto merged = std::ranges::find(linked.uniforms, uniform.name, &LinkedProgram::Uniform::name);
            if (merged == linked.uniforms.end())
                merged = linked.uniforms.insert(merged, {.name = uniform.name});
            (*merged).*half = &uniform;
        }
    };
    add(linked.program->vertex, &LinkedProgram::Uniform::inVertex);
    add(linked.program->fragment, &LinkedProgram::Uniform::inFragment);
}

// Each number is stored eight times in a row, once per lane.
void Write(ShaderInstance& shader, const Stage::Uniform* uniform, const float* numbers, int count)
{
    if (!uniform)
        return;
    float* to = reinterpret_cast<float*>(static_cast<std::byte*>(shader.data()) + uniform->offset);
    for (int i = 0; i < std::min(count, uniform->count); ++i)
        to = std::fill_n(to, 8, numbers[i]);
}

void SetFloats(GLint location, const float* numbers, int count)
{
    if (location < 0)
        return;
    LinkedProgram& linked = ModifyState().programs[s_context->program];
    const LinkedProgram::Uniform& uniform = linked.uniforms[std::size_t(location)];
    Write(linked.vertex, uniform.inVertex, numbers, count);
    Write(linked.fragment, uniform.inFragment, numbers, count);
}

void SetInt(GLint location, GLint value)
{
    if (location < 0)
        return;
    LinkedProgram& linked = ModifyState().programs[s_context->program];
    LinkedProgram::Uniform& uniform = linked.uniforms[std::size_t(location)];
    uniform.unit = value;
    if (uniform.inFragment && uniform.inFragment->kind == Stage::Kind::Int)
        std::memcpy(static_cast<std::byte*>(linked.fragment.data()) + uniform.inFragment->offset, &value, sizeof value);
}

void InstallProgramCalls()
{
    glCreateShader = [](GLenum) {
        GLuint id = 0;
        s_context->shaders.Make(1, &id);
        return id;
    };
    glShaderSource = [](GLuint id, GLsizei, const GLchar* const* texts, const GLint* lengths) {
        s_context->shaders[id].assign(texts[1], std::size_t(lengths[1])); // its name, which Shader passes as a comment
    };
    glCompileShader = [](GLuint) {};
    glGetShaderiv = [](GLuint, GLenum, GLint* value) { *value = 1; };
    glDeleteShader = [](GLuint id) { s_context->shaders.Free(1, &id); };
    glDetachShader = [](GLuint, GLuint) {};
    glReleaseShaderCompiler = [] {};
    glCreateProgram = [] {
        GLuint id = 0;
        s_context->programs.Make(1, &id);
        return id;
    };
    glDeleteProgram = [](GLuint id) { s_context->programs.Free(1, &id); };
    glAttachShader = [](GLuint id, GLuint shader) {
        const std::string& name = s_context->shaders[shader];
        const Program*& program = s_context->programs[id].program;
        program = FindProgram(name);
        if (!program)
            WriteLog(LogKind::Error, "the software renderer has no program called \"" + name + "\"");
    };
    glLinkProgram = Link;
    glUseProgram = [](GLuint id) { ModifyState().program = id; };
    glGetUniformBlockIndex = [](GLuint, const GLchar*) { return GLuint(0); }; // there is only one
    glUniformBlockBinding = [](GLuint, GLuint, GLuint) {};
    glGetUniformLocation = [](GLuint id, const GLchar* name) {
        const auto& uniforms = s_context->programs[id].uniforms;
        const auto found = std::ranges::find(uniforms, name, &LinkedProgram::Uniform::name);
        return found == uniforms.end() ? -1 : GLint(found - uniforms.begin());
    };
    glUniform1i = SetInt;
    glUniform1f = [](GLint location, GLfloat value) { SetFloats(location, &value, 1); };
    glUniform2fv = [](GLint location, GLsizei count, const GLfloat* values) { SetFloats(location, values, 2 * count); };
    glUniform3fv = [](GLint location, GLsizei count, const GLfloat* values) { SetFloats(location, values, 3 * count); };
    glUniform4fv = [](GLint location, GLsizei count, const GLfloat* values) { SetFloats(location, values, 4 * count); };
    glUniformMatrix3fv = [](GLint location, GLsizei, GLboolean, const GLfloat* values) {
        SetFloats(location, values, 9);
    };
    glUniformMatrix4fv = [](GLint location, GLsizei, GLboolean, const GLfloat* values) {
        SetFloats(location, values, 16);
    };
}

BoundTexture BoundTextureAt(std::size_t unit)
{
    Context& context = *s_context;
    const Texture& texture = context.textures[context.boundTextures[unit]];
    if (context.boundSamplers[unit] == 0)
        return {&texture.surface, texture.isLinear, texture.repeats};
    const Sampler& sampler = context.samplers[context.boundSamplers[unit]];
    return {&texture.surface, sampler.isLinear, sampler.repeats};
}

Blend currentBlend()
{
    const Context& context = *s_context;
    if (!context.blends)
        return Blend::None;
    if (context.blendEquation == GL_MIN)
        return Blend::Min;
    return context.blendFactor == GL_SRC_ALPHA ? Blend::Alpha : Blend::Multiply;
}

std::shared_ptr<const PipelineState> currentState()
{
    Context& context = *s_context;
    if (context.pipelineState)
        return context.pipelineState;
    LinkedProgram& linked = context.programs[context.program];
    for (const LinkedProgram::Uniform& uniform : linked.uniforms) {
        if (uniform.name == "Inputs") {
            const Bytes& block = context.buffers[context.uniformBuffer];
            const auto* const numbers = reinterpret_cast<const float*>(block.data());
            Write(linked.vertex, uniform.inVertex, numbers, int(block.size() / 4));
            Write(linked.fragment, uniform.inFragment, numbers, int(block.size() / 4));
        }
        const auto bind = [&uniform](ShaderInstance& shader, const Stage::Uniform* own) {
            if (own && own->kind == Stage::Kind::Sampler) {
                const BoundTexture texture = BoundTextureAt(std::size_t(uniform.unit));
                std::memcpy(static_cast<std::byte*>(shader.data()) + own->offset, &texture, sizeof texture);
            }
        };
        bind(linked.vertex, uniform.inVertex);
        bind(linked.fragment, uniform.inFragment);
    }
    PipelineState state{.program = linked.program, .vertex = linked.vertex, .fragment = linked.fragment};
    state.blend = currentBlend();
    state.depthTest = !context.testsDepth                   ? DepthTest::None
                      : context.depthFunction == GL_GREATER ? DepthTest::Greater
                                                            : DepthTest::Less;
    state.writesDepth = context.testsDepth && context.writesDepth;
    state.cullsBackFaces = context.cullsBackFaces;
    state.testsStencil = context.testsStencil;
    if (context.testsScissor)
        state.scissor = context.scissor;
    return context.pipelineState = std::make_shared<const PipelineState>(std::move(state));
}

void Add(bool hasIndices, std::size_t first, GLsizei count, GLsizei instances)
{
    Context& context = *s_context;
    if (!context.programs[context.program].program)
        return;
    const Target target = TargetOf(context.framebuffer);
    context.pass.SetTarget(target);
    const VertexArray& array = context.vertexArrays[context.vertexArray];
    DrawCall call{.state = currentState(),
                  .attributes = array.attributes,
                  .first = int(first),
                  .count = count,
                  .instances = instances};
    for (std::size_t i = 0; i < array.attributes.size(); ++i)
        if (array.buffers[i])
            call.attributes[i].data = context.buffers[array.buffers[i]].data() + array.offsets[i];
    if (hasIndices)
        call.indices = reinterpret_cast<const std::uint32_t*>(context.buffers[array.indexBuffer].data());
    context.pass.Add(call);
}

void InstallDrawCalls()
{
    glDrawArrays = [](GLenum kind, GLint first, GLsizei count) {
        Expect(kind == GL_TRIANGLES, "glDrawArrays");
        Add(false, std::size_t(first), count, 1);
    };
    glDrawElements = [](GLenum kind, GLsizei count, GLenum type, const void* offset) {
        glDrawElementsInstanced(kind, count, type, offset, 1);
    };
    glDrawElementsInstanced = [](GLenum kind, GLsizei count, GLenum type, const void* offset, GLsizei instances) {
        Expect(kind == GL_TRIANGLES && type == GL_UNSIGNED_INT, "glDrawElements");
        Add(true, reinterpret_cast<std::size_t>(offset) / 4, count, instances);
    };
}
} // namespace

void InstallDrawingCalls()
{
    InstallStateCalls();
    InstallProgramCalls();
    InstallDrawCalls();
}
} // namespace engine::softgl
