#include "engine/render/head_line.h"

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/base/text.h"

#include <algorithm>
#include <cctype>

namespace Lib::Engine
{

bool IsShaderName(std::string_view text)
{
    return !text.empty() && !std::isdigit(static_cast<unsigned char>(text.front())) &&
           std::ranges::all_of(text, [](unsigned char letter) { return std::isalnum(letter) || letter == '_'; });
}

std::optional<HeadLine> HeadLine::Of(std::string_view line)
{
    constexpr std::string_view mark = "//!";
    line = Trim(line);
    if (!line.starts_with(mark))
        return {};
    line.remove_prefix(mark.size());

    HeadLine head;
    head._words = Split(line.substr(0, line.find("//")), ' ');
    std::erase(head._words, "");
    return head;
}

std::string_view HeadLine::Word()
{
    if (IsAtEnd())
        Expect("another word");
    return _words[_next++];
}

std::string_view HeadLine::Name()
{
    if (!IsShaderName(Peek()))
        Expect("a name");
    return Word();
}

float HeadLine::Number()
{
    auto number = TryParseFloat<float>(Peek());
    if (!number)
        Expect("a number");
    ++_next;
    return *number;
}

int HeadLine::Integer(int least, int most)
{
    auto number = TryParseInt<int>(Peek());
    if (!number || *number < least || *number > most)
        Expect(Format("a whole number from {0} to {1}", least, most));
    ++_next;
    return *number;
}

bool HeadLine::Take(std::string_view word)
{
    if (Peek() != word)
        return false;
    ++_next;
    return true;
}

void HeadLine::Expect(std::string_view what) const
{
    throw FormatError(IsAtEnd() ? Format("its end where {0} must stand", what)
                                : Format("\"{0}\" where {1} must stand", Peek(), what));
}

}
