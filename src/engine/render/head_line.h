#pragma once

#include <optional>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

// The words of a line that begins with "//!", in a shader or a painting. What they lack is a FormatError.
class HeadLine
{
public:
    // none for any other line
    static std::optional<HeadLine> Of(std::string_view line);

    bool IsAtEnd() const { return _next == _words.size(); }
    std::string_view Peek() const { return IsAtEnd() ? "" : _words[_next]; }

    std::string_view Word();
    std::string_view Name(); // one that can be defined for the preprocessor
    float Number();
    int Integer(int least, int most);

    // Takes the next word if it is this one.
    bool Take(std::string_view word);

    // "expected WHAT, not the next word"
    [[noreturn]] void Expect(std::string_view what) const;

private:
    std::vector<std::string_view> _words;
    std::size_t _next = 0;
};

bool IsShaderName(std::string_view text);

}
