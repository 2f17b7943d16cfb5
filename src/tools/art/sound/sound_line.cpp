#include "tools/art/sound/sound_line.h"

#include "engine/base/text.h"

#include <cmath>

using namespace Lib::Engine;

namespace Lib::Art
{

static std::optional<Pitch> ToPitch(std::string_view word, bool isInVoice)
{
    if (auto note = PitchOfNote(word))
        return Pitch{*note};

    const bool isOfNote = isInVoice && word.starts_with('x');
    const auto value = TryParseFloat<double>(word.substr(isOfNote));
    if (value && (isOfNote ? *value >= 0.1 && *value <= 32 : *value >= 20 && *value <= 16'000))
        return Pitch{*value, isOfNote};
    return std::nullopt;
}

std::optional<double> PitchOfNote(std::string_view note)
{
    if (note.size() < 2 || note.size() > 3 || note.front() < 'A' || note.front() > 'G' || note.back() < '1' ||
        note.back() > '8')
        return std::nullopt;
    if (note.size() == 3 && note[1] != '#' && note[1] != 'b')
        return std::nullopt;

    const int step = int(std::string_view("C D EF G A B").find(note.front())) + (note[1] == '#') - (note[1] == 'b');
    return 440 * std::exp2(note.back() - '4' + (step - 9) / 12.0);
}

SoundLine::SoundLine(std::string_view text) : _isIndented(text.starts_with(' '))
{
    for (auto word : Split(Trim(text), ' '))
    {
        // not anywhere in a word: F#4 is a note
        if (word.starts_with('#'))
            break;
        if (!word.empty())
            _words.push_back(word);
    }
}

bool SoundLine::Skip(std::string_view word)
{
    const bool isThere = Peek() == word;
    _next += isThere;
    return isThere;
}

std::string_view SoundLine::TakeWord(const char* expected)
{
    if (IsAtEnd())
        Refuse(expected);
    return _words[_next++];
}

double SoundLine::TakeNumber(double least, double most)
{
    const auto number = TryParseFloat<double>(Peek());
    if (!number || !(*number >= least && *number <= most))
        Refuse("a number from " + ToText(least) + " to " + ToText(most));
    ++_next;
    return *number;
}

int SoundLine::TakeCount(int most)
{
    const auto count = TryParseInt<int>(Peek());
    if (!count || *count < 1 || *count > most)
        Refuse("a whole number from 1 to " + std::to_string(most));
    ++_next;
    return *count;
}

Glide SoundLine::TakeGlide(bool isInVoice)
{
    Glide glide;
    for (auto word : Split(Peek(), '>'))
    {
        const auto pitch = ToPitch(word, isInVoice);
        if (!pitch)
            Refuse(isInVoice ? "a pitch, as 440, A4 or x2" : "a pitch, as 440 or A4");
        glide.push_back(*pitch);
    }
    ++_next;
    return glide;
}

void SoundLine::Refuse(std::string expected) const
{
    throw Mistake(std::move(expected), IsAtEnd() ? "the end of the line" : '"' + std::string(Peek()) + '"');
}

}
