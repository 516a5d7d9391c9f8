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
    Context& all = Changed();
    switch (name) {
    case GL_BLEND: return &all.blends;
    case GL_DEPTH_TEST: return &all.testsDepth;
    case GL_CULL_FACE: return &all.culls;
    case GL_SCISSOR_TEST: return &all.scissors;
    case GL_STENCIL_TEST: return &all.marks;
    default: Refuse("glEnable"); return &all.other;
    }
}

void InstallSwitchCalls()
{
    glEnable = [](GLenum name) { *SwitchOf(name) = true; };
    glDisable = [](GLenum name) { *SwitchOf(name) = false; };
    glDepthMask = [](GLboolean writes) { Changed().writesDepth = writes; };
    glDepthFunc = [](GLenum kind) {
        Expect(kind == GL_LESS || kind == GL_GREATER, "glDepthFunc");
        Changed().depthFunction = kind;
    };
    glBlendFunc = [](GLenum over, GLenum under) {
        Expect((over == GL_SRC_ALPHA && under == GL_ONE_MINUS_SRC_ALPHA) || (over == GL_ZERO && under == GL_SRC_COLOR),
               "glBlendFunc");
        Changed().blendFactor = over;
    };
    glBlendFuncSeparate = [](GLenum over, GLenum under, GLenum, GLenum) { glBlendFunc(over, under); };
    glBlendEquation = [](GLenum kind) {
        Expect(kind == GL_FUNC_ADD || kind == GL_MIN, "glBlendEquation");
        Changed().equation = kind;
    };
    glScissor = [](GLint x, GLint y, GLsizei width, GLsizei height) { Changed().box = {x, y, x + width, y + height}; };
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
    linked.vertex = Object(linked.program->vertex);
    linked.fragment = Object(linked.program->fragment);
    const auto add = [&linked](const Stage& stage, const Stage::Input* LinkedProgram::Input::*place) {
        for (const Stage::Input& input : stage.inputs) {
            auto known = std::ranges::find(linked.inputs, input.name, &LinkedProgram::Input::name);
            if (known == linked.inputs.end())
                known = linked.inputs.insert(known, {.name = input.name});
            (*known).*place = &input;
        }
    };
    add(linked.program->vertex, &LinkedProgram::Input::inVertex);
    add(linked.program->fragment, &LinkedProgram::Input::inFragment);
}

// Each number is stored eight times in a row, once per lane.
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
    LinkedProgram& linked = Changed().programs[s_context->program];
    const LinkedProgram::Input& input = linked.inputs[std::size_t(place)];
    Write(linked.vertex, input.inVertex, numbers, count);
    Write(linked.fragment, input.inFragment, numbers, count);
}

void SetWhole(GLint place, GLint value)
{
    if (place < 0)
        return;
    LinkedProgram& linked = Changed().programs[s_context->program];
    LinkedProgram::Input& input = linked.inputs[std::size_t(place)];
    input.unit = value;
    if (input.inFragment && input.inFragment->kind == Stage::Kind::Whole)
        std::memcpy(static_cast<std::byte*>(linked.fragment.data()) + input.inFragment->offset, &value, sizeof value);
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
    glUseProgram = [](GLuint id) { Changed().program = id; };
    glGetUniformBlockIndex = [](GLuint, const GLchar*) { return GLuint(0); }; // there is only one
    glUniformBlockBinding = [](GLuint, GLuint, GLuint) {};
    glGetUniformLocation = [](GLuint id, const GLchar* name) {
        const auto& inputs = s_context->programs[id].inputs;
        const auto known = std::ranges::find(inputs, name, &LinkedProgram::Input::name);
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
    Context& all = *s_context;
    const Texture& texture = all.textures[all.units[unit]];
    if (all.filters[unit] == 0)
        return {&texture.surface, texture.isLinear, texture.repeats};
    const Sampler& sampler = all.samplers[all.filters[unit]];
    return {&texture.surface, sampler.isLinear, sampler.repeats};
}

Blend currentBlend()
{
    const Context& all = *s_context;
    if (!all.blends)
        return Blend::None;
    if (all.equation == GL_MIN)
        return Blend::Darkest;
    return all.blendFactor == GL_SRC_ALPHA ? Blend::Alpha : Blend::Multiply;
}

std::shared_ptr<const State> currentState()
{
    Context& all = *s_context;
    if (all.state)
        return all.state;
    LinkedProgram& linked = all.programs[all.program];
    for (const LinkedProgram::Input& input : linked.inputs) {
        if (input.name == "Inputs") {
            const Bytes& block = all.buffers[all.block];
            const auto* const numbers = reinterpret_cast<const float*>(block.data());
            Write(linked.vertex, input.inVertex, numbers, int(block.size() / 4));
            Write(linked.fragment, input.inFragment, numbers, int(block.size() / 4));
        }
        const auto bind = [&input](Object& object, const Stage::Input* place) {
            if (place && place->kind == Stage::Kind::Reader) {
                const Reader reader = ReaderOf(std::size_t(input.unit));
                std::memcpy(static_cast<std::byte*>(object.data()) + place->offset, &reader, sizeof reader);
            }
        };
        bind(linked.vertex, input.inVertex);
        bind(linked.fragment, input.inFragment);
    }
    State state{.program = linked.program, .vertex = linked.vertex, .fragment = linked.fragment};
    state.blend = currentBlend();
    state.depth = !all.testsDepth ? Depth::Any : all.depthFunction == GL_GREATER ? Depth::Farther : Depth::Nearer;
    state.writesDepth = all.testsDepth && all.writesDepth;
    state.culls = all.culls;
    state.marks = all.marks;
    if (all.scissors)
        state.box = all.box;
    return all.state = std::make_shared<const State>(std::move(state));
}

void Add(bool hasIndices, std::size_t first, GLsizei count, GLsizei instances)
{
    Context& all = *s_context;
    if (!all.programs[all.program].program)
        return;
    const Target target = TargetOf(all.frame);
    all.pass.Aim(target);
    const VertexArray& array = all.arrays[all.array];
    Draw draw{
        .state = currentState(), .sources = array.sources, .first = int(first), .count = count, .instances = instances};
    for (std::size_t i = 0; i < array.sources.size(); ++i)
        if (array.buffers[i])
            draw.sources[i].first = all.buffers[array.buffers[i]].data() + array.offsets[i];
    if (hasIndices)
        draw.indices = reinterpret_cast<const std::uint32_t*>(all.buffers[array.indices].data());
    all.pass.Add(draw);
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
    InstallSwitchCalls();
    InstallProgramCalls();
    InstallDrawCalls();
}
} // namespace engine::softgl
