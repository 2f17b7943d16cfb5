#pragma once

// For the .cpp files of this folder only.

#include <GLES3/gl3.h>

namespace Lib::Engine::Gl
{

// clang-format off
#define GL_FUNCTIONS(F) \
    F(GetString) F(GetIntegerv) F(Finish) F(Flush) F(Enable) F(Disable) \
    F(Viewport) F(Scissor) F(ClearColor) F(Clear) F(FrontFace) F(CullFace) F(DepthFunc) F(DepthMask) F(PolygonOffset) \
    F(ColorMask) F(StencilFunc) F(StencilOp) F(BlendFuncSeparate) \
    F(GenTextures) F(DeleteTextures) F(ActiveTexture) F(BindTexture) F(TexStorage2D) F(TexSubImage2D) F(TexParameteri) \
    F(GenerateMipmap) \
    F(GenFramebuffers) F(DeleteFramebuffers) F(BindFramebuffer) F(FramebufferTexture2D) F(FramebufferRenderbuffer) \
    F(BlitFramebuffer) F(DrawBuffers) F(ReadPixels) \
    F(GenRenderbuffers) F(DeleteRenderbuffers) F(BindRenderbuffer) F(RenderbufferStorageMultisample) \
    F(GenVertexArrays) F(DeleteVertexArrays) F(BindVertexArray) F(EnableVertexAttribArray) F(VertexAttribPointer) \
    F(GenBuffers) F(DeleteBuffers) F(BindBuffer) F(BufferData) F(DrawElements) \
    F(CreateShader) F(DeleteShader) F(ShaderSource) F(CompileShader) F(GetShaderiv) F(GetShaderInfoLog) \
    F(CreateProgram) F(DeleteProgram) F(AttachShader) F(LinkProgram) F(GetProgramiv) F(GetProgramInfoLog) F(UseProgram) \
    F(GetActiveUniform) F(GetUniformLocation) F(Uniform1i) F(Uniform1f) F(Uniform1fv) F(Uniform2fv) F(Uniform3fv) \
    F(Uniform4fv) F(UniformMatrix3fv) F(UniformMatrix4fv)
// clang-format on

// The functions of OpenGL ES 3.0, without their prefix.
struct Functions
{
#define GL_MEMBER(name) decltype(&gl##name) name;
    GL_FUNCTIONS(GL_MEMBER)
#undef GL_MEMBER
};

// filled by Open
inline Functions gl{};

}
