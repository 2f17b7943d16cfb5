#pragma once

#include <string>
#include <string_view>

namespace Lib::Engine
{

// Takes no room and draws nothing.
inline constexpr char32_t WordJoiner = 0x2060;

// Other people's text, as a name or a line of chat, made fit to stand in one of ours. It looks the same, but nothing in
// it is a tag, a key or a parameter, and it stays in one line.
std::string Inert(std::string_view text);

// Joiners, marks of direction and the like, which take no room in any font.
bool IsInvisible(char32_t character);

// Fit to be such a name or line: it shows something, and stays in one line by itself.
bool IsVisibleLine(std::string_view text);

}
