#include "engine/ui/text/inert.h"

#include "engine/base/text.h"

namespace Lib::Engine
{

static bool BreaksLine(char32_t character)
{
    return (character >= '\n' && character <= '\r') || character == 0x85 || character == 0x2028 || character == 0x2029;
}

std::string Inert(std::string_view text)
{
    std::string inert;
    for (std::size_t position = 0; position < text.size();)
    {
        const auto character = ReadCharacter(text, position);
        AppendCharacter(inert, BreaksLine(character) ? U' ' : character);
        if (character == '<' || character == '{' || character == '[')
            AppendCharacter(inert, WordJoiner);
    }
    return inert;
}

bool IsInvisible(char32_t character)
{
    return character == 0xAD || (character >= 0x200B && character <= 0x200F) ||
           (character >= 0x202A && character <= 0x202E) || (character >= 0x2060 && character <= 0x206F) ||
           (character >= 0xFE00 && character <= 0xFE0F) || character == 0xFEFF;
}

bool IsVisibleLine(std::string_view text)
{
    bool showsSomething = false;
    for (std::size_t position = 0; position < text.size();)
    {
        const auto character = ReadCharacter(text, position);
        if (BreaksLine(character))
            return false;
        showsSomething |= character > ' ' && !IsInvisible(character);
    }
    return showsSomething;
}

}
