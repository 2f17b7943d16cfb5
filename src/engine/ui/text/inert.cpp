#include "engine/ui/text/inert.h"

#include "engine/base/text.h"

#include <algorithm>
#include <span>

namespace Lib::Engine
{

namespace
{

struct Range
{
    char32_t First, Last;
};

constexpr Range LineBreaks[] = {{'\n', '\r'}, {0x85, 0x85}, {0x2028, 0x2029}};

// Control characters, spaces, and what alphabets have to fill a place.
constexpr Range Blanks[] = {{0, ' '},         {0x7F, 0xA0},     {0x115F, 0x1160}, {0x1680, 0x1680},
                            {0x2000, 0x200A}, {0x202F, 0x202F}, {0x205F, 0x205F}, {0x2800, 0x2800},
                            {0x3000, 0x3000}, {0x3164, 0x3164}, {0xFFA0, 0xFFA0}};

constexpr Range Invisible[] = {{0xAD, 0xAD},     {0x34F, 0x34F},    {0x61C, 0x61C},   {0x180B, 0x180F},
                               {0x200B, 0x200F}, {0x202A, 0x202E},  {0x2060, 0x206F}, {0xFE00, 0xFE0F},
                               {0xFEFF, 0xFEFF}, {0xE0000, 0xE0FFF}};

bool IsIn(std::span<const Range> ranges, char32_t character)
{
    return std::ranges::any_of(ranges, [&](auto& r) { return character >= r.First && character <= r.Last; });
}

}

std::string Inert(std::string_view text)
{
    std::string inert;
    for (std::size_t position = 0; position < text.size();)
    {
        const auto character = ReadCharacter(text, position);
        AppendCharacter(inert, IsIn(LineBreaks, character) ? U' ' : character);
        if (character == '<' || character == '{' || character == '[')
            AppendCharacter(inert, WordJoiner);
    }
    return inert;
}

bool IsInvisible(char32_t character) { return IsIn(Invisible, character); }

bool IsVisibleLine(std::string_view text)
{
    bool showsSomething = false;
    for (std::size_t position = 0; position < text.size();)
    {
        const auto character = ReadCharacter(text, position);
        if (IsIn(LineBreaks, character))
            return false;
        showsSomething |= !IsIn(Blanks, character) && !IsInvisible(character);
    }
    return showsSomething;
}

}
