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

}
