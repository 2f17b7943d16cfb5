#pragma once

#include "engine/describe/forward.h"

#include <cstdint>
#include <optional>

// What decides, beside its shader, which pixels a draw changes and how.

namespace Lib::Engine
{

enum class CullMode
{
    Off,
    Back,
    Front
};

enum class CompareFunction
{
    Never,
    Less,
    Equal,
    LessOrEqual,
    Greater,
    NotEqual,
    GreaterOrEqual,
    Always
};

enum class StencilOperation
{
    Keep,
    Zero,
    Replace,
    Increment,
    Decrement,
    Invert
};

// Materials name a factor by its number.
enum class BlendFactor
{
    Zero = 0,
    One = 1,
    TargetColor = 2,
    SourceColor = 3,
    OneMinusTargetColor = 4,
    SourceAlpha = 5,
    OneMinusSourceColor = 6,
    TargetAlpha = 7,
    OneMinusTargetAlpha = 8,
    OneMinusSourceAlpha = 10
};

void Describe(EnumBuilder<CompareFunction>& values);
void Describe(EnumBuilder<StencilOperation>& values);

struct DepthState
{
    CompareFunction Compare = CompareFunction::LessOrEqual;
    bool Writes = true;

    bool operator==(const DepthState&) const = default;
};

// A pixel is drawn when "reference COMPARE stored value" holds.
struct StencilState
{
    std::uint8_t Reference = 0;
    CompareFunction Compare = CompareFunction::Always;
    StencilOperation Pass = StencilOperation::Keep;
    StencilOperation Fail = StencilOperation::Keep;
    StencilOperation DepthFail = StencilOperation::Keep;

    bool operator==(const StencilState&) const = default;
};

struct RenderState
{
    static constexpr std::uint8_t AllColors = 15;

    CullMode Cull = CullMode::Back;
    DepthState Depth;
    float OffsetBySlope = 0; // of the depth, away from the viewer
    float OffsetInSteps = 0;
    std::uint8_t ColorMask = AllColors; // red is the lowest bit, alpha the highest
    StencilState Stencil;
    BlendFactor Source = BlendFactor::One;
    BlendFactor Target = BlendFactor::Zero;

    bool operator==(const RenderState&) const = default;
};

// What a caller wants otherwise than the shader's pass.
struct StateOverride
{
    std::optional<DepthState> Depth = {};
    std::optional<StencilState> Stencil = {};
    std::optional<std::uint8_t> ColorMask = {};
};

// Renderers are drawn in the order of their materials' queues.
struct RenderQueue
{
    static constexpr int Opaque = 2000;
    static constexpr int Ground = 2500; // the last opaque one: most of what covers it is there by then
    static constexpr int Transparent = 3000;
    static constexpr int Last = 5000;
};

}
