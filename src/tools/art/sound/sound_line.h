#pragma once

#include "engine/base/error.h"
#include "tools/art/sound/sound_text.h"

#include <optional>
#include <span>
#include <string_view>

namespace Lib::Art
{

// The words of one line of a sound text, taken from the left. What doesn't fit throws a Mistake.
class SoundLine
{
public:
    // Its message is what was expected.
    struct Mistake : Engine::FormatError
    {
        Mistake(std::string expected, std::string found) : FormatError(std::move(expected)), Found(std::move(found)) {}
        std::string Found;
    };

    template <class T>
    struct Choice
    {
        std::string_view Word;
        T Value;
    };

    explicit SoundLine(std::string_view text);

    bool IsAtEnd() const { return _next == _words.size(); }
    bool IsIndented() const { return _isIndented; }

    // empty at the end
    std::string_view Peek() const { return IsAtEnd() ? "" : _words[_next]; }

    bool Skip(std::string_view word);
    std::string_view TakeWord(const char* expected);
    double TakeNumber(double least, double most);
    int TakeCount(int most);

    // "440>A5>x2": Hz, a note, or in a voice a multiple of its note
    Glide TakeGlide(bool isInVoice);

    template <class T, std::size_t Count>
    std::optional<T> TryTake(const Choice<T> (&choices)[Count])
    {
        for (auto& choice : choices)
            if (Skip(choice.Word))
                return choice.Value;
        return std::nullopt;
    }

    // about the next word
    [[noreturn]] void Refuse(std::string expected) const;

private:
    std::vector<std::string_view> _words;
    std::size_t _next = 0;
    bool _isIndented;
};

// "A4", "F#3" or "Bb2"
std::optional<double> PitchOfNote(std::string_view note);

}
