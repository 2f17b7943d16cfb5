#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Walks
{

// One line of a walk, read from left to right. What doesn't fit is a FormatError that says what was expected.
//
// Blanks part the words, and a word that begins with # starts a comment. In a text between double quotes a backslash
// takes the next character as it is.
class Words
{
public:
    explicit Words(std::string_view line);

    // without its comment
    const std::string& Line() const { return _line; }

    bool IsAtEnd() const { return _next == _words.size(); }
    bool IsAtText() const { return !IsAtEnd() && _words[_next].IsText; }

    // Empty at a text and at the end.
    std::string_view Peek() const;

    // Only if it is the next one.
    bool Take(std::string_view word);

    // `what` tells the reader of the fault what belongs here: "an address".
    std::string Word(std::string_view what);
    std::string Text();
    double Number(std::string_view what, double least, double most);
    std::optional<double> NumberIfAny(std::string_view what, double least, double most);

    // fit to be part of a file's name
    std::string Name();

    std::vector<std::string> RemainingWords();
    std::string RemainderAsWritten();

    void ExpectEnd() const;

private:
    struct Item
    {
        std::string Value;
        std::size_t Start;
        bool IsText;
    };

    [[noreturn]] void Refuse(std::string_view expected) const;

    std::string _line;
    std::vector<Item> _words;
    std::size_t _next = 0;
};

// A * in the pattern stands for any run of characters.
bool Matches(std::string_view text, std::string_view pattern);

}
