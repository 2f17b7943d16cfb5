#include "engine/render/gl/context.h"

#include "engine/base/format.h"
#include "engine/base/text.h"
#include "engine/device/device_error.h"
#include "engine/render/gl/functions.h"

#include <GLES2/gl2ext.h>

#include <algorithm>
#include <cstdlib>

namespace Lib::Engine::Gl
{

namespace
{

bool isOpen = false;
GraphicsInfo info;
std::optional<RenderState> presentState;

template <class Function>
void Find(void* (*findFunction)(const char*), const char* name, Function*& function)
{
    function = reinterpret_cast<Function*>(findFunction(name));
    if (!function)
        throw DeviceError(Format("The graphics driver lacks {0}: install the package libgles2.", name));
}

std::string TextOf(GLenum name)
{
    auto* text = gl.GetString(name);
    return text ? reinterpret_cast<const char*>(text) : "";
}

void Switch(GLenum capability, bool isOn) { (isOn ? gl.Enable : gl.Disable)(capability); }

// the two lists have the same order
GLenum ToGl(CompareFunction compare) { return GL_NEVER + static_cast<GLenum>(compare); }

GLenum ToGl(StencilOperation operation)
{
    constexpr GLenum operations[] = {GL_KEEP, GL_ZERO, GL_REPLACE, GL_INCR, GL_DECR, GL_INVERT};
    return operations[std::min<std::size_t>(static_cast<std::size_t>(operation), std::size(operations) - 1)];
}

GLenum ToGl(BlendFactor factor)
{
    switch (factor)
    {
    case BlendFactor::Zero:
        return GL_ZERO;
    case BlendFactor::One:
        break;
    case BlendFactor::TargetColor:
        return GL_DST_COLOR;
    case BlendFactor::SourceColor:
        return GL_SRC_COLOR;
    case BlendFactor::OneMinusTargetColor:
        return GL_ONE_MINUS_DST_COLOR;
    case BlendFactor::SourceAlpha:
        return GL_SRC_ALPHA;
    case BlendFactor::OneMinusSourceColor:
        return GL_ONE_MINUS_SRC_COLOR;
    case BlendFactor::TargetAlpha:
        return GL_DST_ALPHA;
    case BlendFactor::OneMinusTargetAlpha:
        return GL_ONE_MINUS_DST_ALPHA;
    case BlendFactor::OneMinusSourceAlpha:
        return GL_ONE_MINUS_SRC_ALPHA;
    }
    return GL_ONE;
}

void SetBlend(BlendFactor source, BlendFactor target)
{
    Switch(GL_BLEND, source != BlendFactor::One || target != BlendFactor::Zero);

    // alpha is not weighted by itself, or a transparent target would not end up premultiplied
    const auto sourceOfAlpha = source == BlendFactor::SourceAlpha ? BlendFactor::One : source;
    gl.BlendFuncSeparate(ToGl(source), ToGl(target), ToGl(sourceOfAlpha), ToGl(target));
}

void SetStencil(const StencilState& stencil)
{
    Switch(GL_STENCIL_TEST, stencil != StencilState());
    gl.StencilFunc(ToGl(stencil.Compare), stencil.Reference, 0xff);
    gl.StencilOp(ToGl(stencil.Fail), ToGl(stencil.DepthFail), ToGl(stencil.Pass));
}

}

void Open(void* (*findFunction)(const char* name))
{
#define GL_FIND(name) Find(findFunction, "gl" #name, gl.name);
    GL_FUNCTIONS(GL_FIND)
#undef GL_FIND

    info = {.Name = TextOf(GL_RENDERER), .Vendor = TextOf(GL_VENDOR), .Version = TextOf(GL_VERSION)};
    gl.GetIntegerv(GL_MAX_TEXTURE_SIZE, &info.LargestTextureSize);
    gl.GetIntegerv(GL_MAX_SAMPLES, &info.MostSamples);
    const auto extensions = TextOf(GL_EXTENSIONS) + " ";
    info.ShadersReadTarget = extensions.contains("GL_EXT_shader_framebuffer_fetch ");
    gl.Disable(GL_DITHER);

    // Colours are computed as the screen shows them. In some drivers' windows they would be lightened once more.
    if (extensions.contains("GL_EXT_sRGB_write_control "))
        gl.Disable(GL_FRAMEBUFFER_SRGB_EXT);

    isOpen = true;
    std::atexit([] { isOpen = false; });
}

bool IsOpen() { return isOpen; }

const GraphicsInfo& Info() { return info; }

bool IsSoftware()
{
    const auto name = ToLower(info.Name);
    return std::ranges::any_of(std::array{"llvmpipe", "softpipe", "swiftshader", "software"},
                               [&](const char* word) { return name.contains(word); });
}

void SetState(const RenderState& state, bool isMirrored)
{
    gl.FrontFace(isMirrored ? GL_CCW : GL_CW);
    if (presentState == state)
        return;
    presentState = state;

    Switch(GL_CULL_FACE, state.Cull != CullMode::Off);
    gl.CullFace(state.Cull == CullMode::Front ? GL_FRONT : GL_BACK);

    Switch(GL_DEPTH_TEST, state.Depth.Writes || state.Depth.Compare != CompareFunction::Always);
    gl.DepthFunc(ToGl(state.Depth.Compare));
    gl.DepthMask(state.Depth.Writes);
    Switch(GL_POLYGON_OFFSET_FILL, state.OffsetBySlope != 0 || state.OffsetInSteps != 0);
    gl.PolygonOffset(state.OffsetBySlope, state.OffsetInSteps);

    gl.ColorMask(state.ColorMask & 1, state.ColorMask >> 1 & 1, state.ColorMask >> 2 & 1, state.ColorMask >> 3 & 1);
    SetStencil(state.Stencil);
    SetBlend(state.Source, state.Target);
}

void SetViewport(const PixelArea& area)
{
    gl.Viewport(area.X, area.Y, std::max(area.Width, 0), std::max(area.Height, 0));
}

void SetScissor(const std::optional<PixelArea>& area)
{
    Switch(GL_SCISSOR_TEST, area.has_value());
    if (area)
        gl.Scissor(area->X, area->Y, std::max(area->Width, 0), std::max(area->Height, 0));
}

void Clear(bool depthAndStencil, bool colors, const Color& background)
{
    // the masks of the draw before would hold for clearing too
    SetState({}, false);
    gl.ClearColor(background.R, background.G, background.B, background.A);
    gl.Clear((depthAndStencil ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0) | (colors ? GL_COLOR_BUFFER_BIT : 0));
}

void Flush() { gl.Flush(); }
void Finish() { gl.Finish(); }

}
