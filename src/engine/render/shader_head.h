#pragma once

#include "engine/base/error.h"
#include "engine/render/render_state.h"

#include <string>
#include <string_view>
#include <vector>

// The head lines of a shader. They may stand in its includes too.
//
//   //! queue 2000
//   //! property _Color #ffffff            also 1 to 4 numbers, "texture" or "texture ADDRESS"
//   //! keywords REFRACTION HARD|SOFT      of those joined by "|" only the first that is on counts
//   //! pass Main cull back
//
// Settings of a pass, with their defaults first. A PROPERTY begins with "_".
//
//   cull back|front|off
//   depth lessOrEqual|less|equal|greater|greaterOrEqual|notEqual|always|never
//   write on|off|PROPERTY                  of the depth
//   offset SLOPE STEPS                     of the depth
//   colors rgba|rgb|a|...|off
//   stencil COMPARE REFERENCE keep|zero|replace|increment|decrement|invert
//   blend SOURCE TARGET                    one, zero, sourceAlpha, oneMinusSourceAlpha, targetColor, ... or a PROPERTY

namespace Lib::Engine
{

struct ShaderPass
{
    std::string Name;
    RenderState State;

    // properties whose values replace a part of the state; empty for none
    std::string SourceProperty;
    std::string TargetProperty;
    std::string WritesProperty;
};

struct DeclaredProperty
{
    std::string Name;
    std::vector<float> Default; // empty for a texture
    std::string DefaultTexture; // an address; empty for white
};

struct ShaderHead
{
    static constexpr int MostVariants = 256;

    int Queue = RenderQueue::Opaque;
    std::vector<DeclaredProperty> Properties;
    std::vector<std::vector<std::string>> KeywordSets;
    std::vector<ShaderPass> Passes;

    // Takes in one line of the shader. A head line that it doesn't understand is a FormatError.
    void ReadLine(std::string_view line);

    // of each pass
    int VariantCount() const;
};

}
