/*
 * Splits a line of a walk into words and quoted texts and hands them out from left to right. Each
 * reading method checks the next word, moves behind it, or throws a FormatError through Refuse
 * that tells what was expected. Matches compares a text with a pattern in which * stands for any
 * characters.
 */
#include "tests/programs/player/words.h"

#include "engine/base/error.h"
#include "engine/base/text.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <span>
#include <utility>

namespace Walks
{

using namespace Lib::Engine;

static constexpr auto blanks = " \t\r";

// From the opening quote on; `at` moves behind the closing one.
static std::string ReadText(std::string_view line, std::size_t& at)
{
    std::string text;
    for (++at; at < line.size() && line[at] != '"'; ++at)
    {
        // Skips a backslash and takes the character behind it as it is, so \" doesn't end the
        // text. A backslash at the very end stands for itself.
        at += line[at] == '\\' && at + 1 < line.size();
        text += line[at];
    }
    if (at++ == line.size())
        throw FormatError("a text lacks its closing quote");
    return text;
}

Words::Words(std::string_view line)
{
    line = Trim(line);
    std::size_t at = 0;
    // A # begins a comment only where a word could begin; a#b is one word.
    while ((at = line.find_first_not_of(blanks, at)) < line.size() && line[at] != '#')
    {
        const auto start = at;
        if (line[at] == '"')
        {
            _words.push_back({ReadText(line, at), start, true});
            continue;
        }
        at = line.find_first_of(blanks, at);
        _words.push_back({std::string(line.substr(start, at - start)), start, false});
    }
    // Cuts off the comment. The front was trimmed before counting, so each Start also holds in
    // `_line`.
    _line = Trim(line.substr(0, at));
}

// Empty for a quoted text too, so that it is never mistaken for a keyword, a number or a name.
std::string_view Words::Peek() const { return IsAtEnd() || IsAtText() ? std::string_view() : _words[_next].Value; }

bool Words::Take(std::string_view word)
{
    const bool isNext = Peek() == word;
    _next += isNext;
    return isNext;
}

std::string Words::Word(std::string_view what)
{
    if (Peek().empty())
        Refuse(what);
    return _words[_next++].Value;
}

std::string Words::Text()
{
    if (!IsAtText())
        Refuse("a text in quotes");
    return _words[_next++].Value;
}

double Words::Number(std::string_view what, double least, double most)
{
    const auto number = TryParseFloat<double>(Peek());
    // Written as a negated range so that NaN is refused as well.
    if (!number || !(*number >= least && *number <= most))
        Refuse(fmt::format("{} from {} to {}", what, least, most));
    ++_next;
    return *number;
}

std::optional<double> Words::NumberIfAny(std::string_view what, double least, double most)
{
    // A number out of range is still refused, not passed over.
    return TryParseFloat<double>(Peek()) ? std::optional(Number(what, least, most)) : std::nullopt;
}

std::string Words::Name()
{
    constexpr auto what = "a name of letters, digits, - and _";
    // An empty Peek passes this test and is refused by Word, with the same message.
    if (!std::ranges::all_of(Peek(), [](unsigned char c) { return std::isalnum(c) || c == '-' || c == '_'; }))
        Refuse(what);
    return Word(what);
}

std::vector<std::string> Words::RemainingWords()
{
    std::vector<std::string> words;
    while (!IsAtEnd())
        words.push_back(_words[_next++].Value);
    return words;
}

std::string Words::RemainderAsWritten()
{
    if (IsAtEnd())
        Refuse("a command");
    // Returns the line from the next word on, with quotes and blanks intact, and leaves no words
    // to read.
    return _line.substr(_words[std::exchange(_next, _words.size())].Start);
}

void Words::ExpectEnd() const
{
    if (!IsAtEnd())
        Refuse("the end of the line");
}

void Words::Refuse(std::string_view expected) const
{
    throw FormatError(fmt::format("expected {}{}", expected,
                                  IsAtEnd() ? std::string() : fmt::format(", not \"{}\"", _words[_next].Value)));
}

bool Matches(std::string_view text, std::string_view pattern)
{
    const auto pieces = Split(pattern, '*');
    if (pieces.size() == 1)
        return text == pattern;
    if (!text.starts_with(pieces.front()))
        return false;

    // Removing what has matched keeps pieces from overlapping: "aa" doesn't match "a*aa", as only
    // "a" is left for the end. Middle pieces are taken at their earliest place, which leaves the
    // most text for the rest.
    text.remove_prefix(pieces.front().size());
    for (auto piece : std::span(pieces).subspan(1, pieces.size() - 2))
    {
        const auto found = text.find(piece);
        if (found == std::string_view::npos)
            return false;
        text.remove_prefix(found + piece.size());
    }
    return text.ends_with(pieces.back());
}

}
