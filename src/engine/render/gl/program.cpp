#include "engine/render/gl/program.h"

#include "engine/base/text.h"
#include "engine/render/gl/context.h"
#include "engine/render/gl/functions.h"
#include "engine/render/gl/surface.h"
#include "engine/render/render_statistics.h"

#include <glm/geometric.hpp>
#include <glm/mat3x3.hpp>

#include <algorithm>
#include <cstdio>

namespace Lib::Engine::Gl
{

namespace
{

std::string Preamble(GLenum stage, const std::vector<std::string>& defines)
{
    const bool readsTarget = Info().ShadersReadTarget && std::ranges::find(defines, "READS_TARGET") != defines.end();
    std::string text = "#version 300 es\n";
    if (readsTarget)
        text += "#extension GL_EXT_shader_framebuffer_fetch : require\n";
    text += "precision highp float;\nprecision highp int;\n";
    if (stage == GL_VERTEX_SHADER)
        text += "#define VERTEX\n#define varying out\ninvariant gl_Position;\n";
    else
        text +=
            std::string("#define FRAGMENT\n#define varying in\n") + (readsTarget ? "inout" : "out") + " vec4 Out;\n";
    for (auto& define : defines)
        text += "#define " + define + "\n";
    return text + "#line 1\n";
}

// Drivers begin a line with "0:12(5): error: ", "ERROR: 0:12: " or "0(12) : error".
Program::Complaint ReadLog(std::string_view log)
{
    for (auto line : Split(log, '\n'))
    {
        if (!ToLower(line).contains("error"))
            continue;
        const std::string text(line);
        for (const char* form : {"%*d:%d(%*d): %n", "ERROR: %*d:%d: %n", "%*d(%d) : %n"})
            if (int number = 0, length = 0; std::sscanf(text.c_str(), form, &number, &length) == 1 && length > 0)
                return {number, text.substr(static_cast<std::size_t>(length))};
        return {0, text};
    }
    return {0, std::string(Trim(log))};
}

bool AddStage(GLuint program, GLenum stage, const std::vector<std::string>& defines, const std::string& text,
              Program::Complaint& complaint)
{
    const auto preamble = Preamble(stage, defines);
    const char* parts[] = {preamble.c_str(), text.c_str()};
    const auto shader = gl.CreateShader(stage);
    gl.ShaderSource(shader, 2, parts, nullptr);
    gl.CompileShader(shader);

    GLint isCompiled = 0;
    gl.GetShaderiv(shader, GL_COMPILE_STATUS, &isCompiled);
    if (!isCompiled)
    {
        char log[4096] = "";
        gl.GetShaderInfoLog(shader, sizeof log, nullptr, log);
        complaint = ReadLog(log);
    }
    gl.AttachShader(program, shader);
    gl.DeleteShader(shader); // with the program
    return isCompiled;
}

bool Link(GLuint program, Program::Complaint& complaint)
{
    gl.LinkProgram(program);
    GLint isLinked = 0;
    gl.GetProgramiv(program, GL_LINK_STATUS, &isLinked);
    if (!isLinked)
    {
        char log[4096] = "";
        gl.GetProgramInfoLog(program, sizeof log, nullptr, log);
        complaint = ReadLog(log);
    }
    return isLinked;
}

bool IsTexture(GLenum type) { return type == GL_SAMPLER_2D || type == GL_SAMPLER_2D_SHADOW; }

// Keeps normals upright on a surface that is scaled unevenly or mirrored. Their length is the shader's affair.
glm::mat3 NormalMatrix(const Matrix4& toWorld)
{
    const Vector3 x(toWorld[0]), y(toWorld[1]), z(toWorld[2]);
    const glm::mat3 cofactors(glm::cross(y, z), glm::cross(z, x), glm::cross(x, y));
    return glm::dot(x, cofactors[0]) < 0 ? -cofactors : cofactors;
}

// `count` elements of `size` numbers, taken from elements of `givenSize`; what isn't given is 0.
const float* Fitted(std::span<const float> given, std::size_t givenSize, std::size_t size, int count)
{
    const auto wanted = size * static_cast<std::size_t>(count);
    if (given.size() >= wanted && (count == 1 || size == givenSize))
        return given.data();

    static std::vector<float> numbers;
    numbers.assign(wanted, 0);
    for (std::size_t i = 0; i < wanted; ++i)
        if (const auto from = i / size * givenSize + i % size; from < given.size())
            numbers[i] = given[from];
    return numbers.data();
}

}

std::unique_ptr<Program> Program::Compile(const std::vector<std::string>& defines, const std::string& text,
                                          Complaint& complaint)
{
    ++CurrentRenderStatistics().ProgramsCompiled;
    const auto program = gl.CreateProgram();
    if (AddStage(program, GL_VERTEX_SHADER, defines, text, complaint) &&
        AddStage(program, GL_FRAGMENT_SHADER, defines, text, complaint) && Link(program, complaint))
        return std::make_unique<Program>(program);
    gl.DeleteProgram(program);
    return nullptr;
}

Program& Program::Magenta()
{
    static Complaint none;
    static const auto program = Compile({}, R"(
        #ifdef VERTEX
        uniform mat4 ToWorld, ViewProjection;
        layout(location = 0) in vec3 Position;
        void main() { gl_Position = ViewProjection * ToWorld * vec4(Position, 1); }
        #else
        void main() { Out = vec4(1, 0, 1, 1); }
        #endif
        )",
                                        none);
    return *program;
}

Program::Program(unsigned linked) : _program(linked) { FindUniforms(); }

Program::~Program()
{
    if (IsOpen())
        gl.DeleteProgram(_program);
}

void Program::FindUniforms()
{
    gl.UseProgram(_program);
    GLint count = 0;
    gl.GetProgramiv(_program, GL_ACTIVE_UNIFORMS, &count);
    int units = 0;
    for (GLuint i = 0; i < static_cast<GLuint>(count); ++i)
    {
        char text[256] = "";
        Uniform uniform{};
        gl.GetActiveUniform(_program, i, sizeof text, nullptr, &uniform.Count, &uniform.Type, text);
        uniform.Location = gl.GetUniformLocation(_program, text);
        if (IsTexture(uniform.Type))
            gl.Uniform1i(uniform.Location, uniform.Unit = units++);

        const auto name = Split(text, '[').front();
        uniform.Id = ShaderPropertyId(name);
        if (name == "ToWorld")
            _toWorld = uniform.Location;
        else if (name == "NormalToWorld")
            _normalToWorld = uniform.Location;
        else if (name == "HasColors")
            _hasColors = uniform.Location;
        else
            _uniforms.push_back(uniform);
    }
}

void Program::Use(const ValueSources& values, const Matrix4& toWorld, bool hasColors) const
{
    gl.UseProgram(_program);
    if (_toWorld >= 0)
        gl.UniformMatrix4fv(_toWorld, 1, false, &toWorld[0].x);
    if (_normalToWorld >= 0)
    {
        const auto matrix = NormalMatrix(toWorld);
        gl.UniformMatrix3fv(_normalToWorld, 1, false, &matrix[0].x);
    }
    if (_hasColors >= 0)
        gl.Uniform1f(_hasColors, hasColors ? 1.f : 0.f);
    for (auto& uniform : _uniforms)
        Set(uniform, values.Find(uniform.Id));
}

void Program::Set(const Uniform& uniform, const ValueSources::Found& value)
{
    auto vectors = [&](std::size_t size) { return Fitted(value.Numbers, 4, size, uniform.Count); };
    switch (uniform.Type)
    {
    case GL_FLOAT:
        return gl.Uniform1fv(uniform.Location, uniform.Count, vectors(1));
    case GL_FLOAT_VEC2:
        return gl.Uniform2fv(uniform.Location, uniform.Count, vectors(2));
    case GL_FLOAT_VEC3:
        return gl.Uniform3fv(uniform.Location, uniform.Count, vectors(3));
    case GL_FLOAT_VEC4:
        return gl.Uniform4fv(uniform.Location, uniform.Count, vectors(4));
    case GL_FLOAT_MAT4:
        return gl.UniformMatrix4fv(uniform.Location, uniform.Count, false,
                                   Fitted(value.Numbers, 16, 16, uniform.Count));
    case GL_INT:
    case GL_BOOL:
        return gl.Uniform1i(uniform.Location, value.Whole);
    case GL_SAMPLER_2D:
    case GL_SAMPLER_2D_SHADOW:
    {
        auto* surface = value.Image ? value.Image->OnDevice() : nullptr;
        return (surface ? *surface : Surface::White()).BindForReading(uniform.Unit);
    }
    }
}

}
