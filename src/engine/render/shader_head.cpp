#include "engine/render/shader_head.h"

#include "engine/base/color.h"
#include "engine/base/text.h"
#include "engine/render/head_line.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

// The words stand in the order of the enumeration's numbers.
template <class E>
E Choose(HeadLine& line, std::initializer_list<std::string_view> words, std::string_view what)
{
    for (int number = 0; auto word : words)
    {
        if (!word.empty() && line.Take(word))
            return static_cast<E>(number);
        ++number;
    }
    line.Expect(what);
}

CompareFunction ReadCompare(HeadLine& line)
{
    return Choose<CompareFunction>(
        line, {"never", "less", "equal", "lessOrEqual", "greater", "notEqual", "greaterOrEqual", "always"},
        "a comparison");
}

bool IsProperty(std::string_view word) { return word.starts_with('_'); }

void ReadFactor(HeadLine& line, BlendFactor& factor, std::string& property)
{
    if (IsProperty(line.Peek()))
        property = line.Name();
    else
        factor = Choose<BlendFactor>(line,
                                     {"zero", "one", "targetColor", "sourceColor", "oneMinusTargetColor", "sourceAlpha",
                                      "oneMinusSourceColor", "targetAlpha", "oneMinusTargetAlpha", "",
                                      "oneMinusSourceAlpha"},
                                     "a blend factor");
}

std::uint8_t ReadColorMask(HeadLine& line)
{
    constexpr std::string_view channels = "rgba";
    if (line.Take("off"))
        return 0;
    if (line.Peek().find_first_not_of(channels) != std::string_view::npos)
        line.Expect("off or some of rgba");
    std::uint8_t mask = 0;
    for (char channel : line.Word())
        mask |= 1 << channels.find(channel);
    return mask;
}

void ReadSetting(HeadLine& line, ShaderPass& pass)
{
    auto& state = pass.State;
    if (line.Take("cull"))
        state.Cull = Choose<CullMode>(line, {"off", "back", "front"}, "off, back or front");
    else if (line.Take("depth"))
        state.Depth.Compare = ReadCompare(line);
    else if (line.Take("write"))
    {
        if (IsProperty(line.Peek()))
            pass.WritesProperty = line.Name();
        else
            state.Depth.Writes = Choose<bool>(line, {"off", "on"}, "on, off or a property");
    }
    else if (line.Take("offset"))
    {
        state.OffsetBySlope = line.Number();
        state.OffsetInSteps = line.Number();
    }
    else if (line.Take("colors"))
        state.ColorMask = ReadColorMask(line);
    else if (line.Take("stencil"))
    {
        state.Stencil.Compare = ReadCompare(line);
        state.Stencil.Reference = static_cast<std::uint8_t>(line.Integer(0, 255));
        state.Stencil.Pass = Choose<StencilOperation>(
            line, {"keep", "zero", "replace", "increment", "decrement", "invert"}, "a stencil operation");
    }
    else if (line.Take("blend"))
    {
        ReadFactor(line, state.Source, pass.SourceProperty);
        ReadFactor(line, state.Target, pass.TargetProperty);
    }
    else
        line.Expect("cull, depth, write, offset, colors, stencil or blend");
}

ShaderPass ReadPass(HeadLine& line)
{
    ShaderPass pass;
    pass.Name = line.Name();
    while (!line.IsAtEnd())
        ReadSetting(line, pass);
    return pass;
}

DeclaredProperty ReadProperty(HeadLine& line)
{
    DeclaredProperty property;
    property.Name = line.Name();
    if (line.Take("texture"))
    {
        if (!line.IsAtEnd())
            property.DefaultTexture = line.Word();
    }
    else if (auto color = Color::TryParse(line.Peek()))
    {
        line.Word();
        property.Default = {color->R, color->G, color->B, color->A};
    }
    else
    {
        do
            property.Default.push_back(line.Number());
        while (!line.IsAtEnd() && property.Default.size() < 4);
    }
    return property;
}

std::vector<std::string> ReadKeywordSet(HeadLine& line)
{
    auto names = Split(line.Peek(), '|');
    if (!std::ranges::all_of(names, IsShaderName))
        line.Expect("a keyword");
    line.Word();
    return {names.begin(), names.end()};
}

}

void ShaderHead::ReadLine(std::string_view text)
{
    auto line = HeadLine::Of(text);
    if (!line)
        return;

    if (line->Take("queue"))
        Queue = line->Integer(0, RenderQueue::Last);
    else if (line->Take("property"))
        Properties.push_back(ReadProperty(*line));
    else if (line->Take("pass"))
        Passes.push_back(ReadPass(*line));
    else if (line->Take("keywords"))
        while (!line->IsAtEnd())
            KeywordSets.push_back(ReadKeywordSet(*line));
    else
        line->Expect("queue, property, keywords or pass");

    if (!line->IsAtEnd())
        line->Expect("the line's end");
    if (VariantCount() > MostVariants)
        throw FormatError("keywords for more than 256 variants");
}

int ShaderHead::VariantCount() const
{
    std::size_t count = 1;
    for (auto& set : KeywordSets)
        count = std::min<std::size_t>(count * (set.size() + 1), MostVariants + 1);
    return static_cast<int>(count);
}

}
