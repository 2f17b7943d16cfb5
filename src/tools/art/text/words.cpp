/*
 * Cuts a text into lines of words in one pass, then hands out each line's words from the left. The
 * cutter counts newlines as it goes, so a line keeps the number at which its first word stands.
 * The readers look at the word at _next, check it and only then step past it, so a refused number,
 * count or colour is still the next word. A refusal is a thrown Mistake that holds what was
 * expected and what stood there.
 */
#include "tools/art/text/words.h"

#include "engine/assets/importer.h"
#include "engine/base/color.h"
#include "engine/base/nearest_names.h"
#include "engine/base/text.h"

#include <algorithm>

using namespace Lib::Engine;

namespace Lib::Art
{

static bool IsBlank(char letter) { return letter == ' ' || letter == '\t' || letter == '\r' || letter == '\n'; }

// Blanks and "//" end a word only outside quotes and with no bracket open, so {"a": 1} is one word
// of 8 letters.
static std::size_t LengthOfWord(std::string_view text)
{
    int depth = 0;
    bool isQuoted = false;
    std::size_t at = 0;
    for (; at < text.size(); ++at)
    {
        const char letter = text[at];
        // The letter after a backslash is passed over, so an escaped quote doesn't close the text.
        if (isQuoted && letter == '\\')
            ++at;
        else if (letter == '"' || (isQuoted && letter == '\n'))
            isQuoted = !isQuoted;
        else if (isQuoted)
            continue;
        else if (letter == '{' || letter == '[')
            ++depth;
        else if (letter == '}' || letter == ']')
            --depth;
        else if (depth <= 0 && (IsBlank(letter) || text.substr(at).starts_with("//")))
            break;
    }
    // A backslash as the very last letter moves the position to one past the size.
    return std::min(at, text.size());
}

ContentFault TextPlace::Fault(std::string expected, std::string found) const
{
    return FaultAtLine(File, Line, std::move(expected), std::move(found));
}

Mistake Mistake::Unknown(std::string_view kind, std::string_view name, std::span<const std::string> known)
{
    const auto nearest = NearestNames(name, known, 1);
    return {std::string(kind) + (nearest.empty() ? "" : ", such as " + nearest.front()), '"' + std::string(name) + '"'};
}

std::vector<Words> Words::LinesOf(const std::string& file, std::string_view text)
{
    std::vector<Words> lines;
    bool isLineOpen = false;
    for (int number = 1; !text.empty();)
    {
        std::size_t length = 1;
        if (text.starts_with("//"))
        {
            // Stops before the newline, which must still be seen to close the line.
            length = std::min(text.find('\n'), text.size());
        }
        else if (IsBlank(text.front()) || text.front() == '|')
        {
            // Newlines inside a word never come here, which is how an open bracket carries a line
            // on.
            isLineOpen &= text.front() != '\n';
        }
        else
        {
            // A line is added with its first word, so empty ones leave no entry.
            if (!std::exchange(isLineOpen, true))
                lines.emplace_back()._place = {file, number};
            length = LengthOfWord(text);
            lines.back()._words.emplace_back(text.substr(0, length));
        }
        // A word that spans three rows adds 2, which keeps the numbers of later lines right.
        number += int(std::ranges::count(text.substr(0, length), '\n'));
        text.remove_prefix(length);
    }
    return lines;
}

// Looks at the letters only: "-" passes here, and TakeNumber's parsing decides. In turn "1e5" is
// no number, because of its letter.
bool Words::IsAtNumber() const { return !IsAtEnd() && Peek().find_first_not_of("-.0123456789") == std::string::npos; }

bool Words::Skip(std::string_view word)
{
    const bool isThere = Peek() == word;
    _next += isThere;
    return isThere;
}

std::string Words::TakeWord(const char* expected)
{
    if (IsAtEnd())
        Refuse(expected);
    return _words[_next++];
}

float Words::TakeNumber(float least, float most)
{
    const auto number = IsAtNumber() ? TryParseFloat<float>(Peek()) : std::nullopt;
    if (!number)
        Refuse("a number");
    if (*number < least || *number > most)
        Refuse("a number from " + ToText(least) + " to " + ToText(most));
    ++_next;
    return *number;
}

float Words::TakeSize()
{
    // An optional without a value counts as less than any number, so a word of digits and dots
    // that doesn't parse is refused here too. Other words fall through to TakeNumber.
    if (IsAtNumber() && TryParseFloat<float>(Peek()) < 0.001f)
        Refuse("a size above 0");
    return TakeNumber();
}

int Words::TakeCount(int least, int most)
{
    const auto count = TryParseInt<int>(Peek());
    if (!count || *count < least || *count > most)
        Refuse("a whole number from " + std::to_string(least) + " to " + std::to_string(most));
    ++_next;
    return *count;
}

Vector3 Words::TakeVector(float most)
{
    // Braces evaluate from left to right, so the words are read as x, y and z. As call arguments
    // their order would be open.
    return {TakeNumber(-most, most), TakeNumber(-most, most), TakeNumber(-most, most)};
}

Vector4 Words::TakeColor()
{
    const auto color = Color::TryParse(Peek());
    if (!color)
        Refuse("a colour, as #ffd060");
    ++_next;
    return {color->R, color->G, color->B, color->A};
}

JsonValue Words::TakeJson()
{
    // The word is taken before it is parsed, so after a failure the next word is the one behind
    // it.
    const auto text = TakeWord("a JSON text");
    try
    {
        return ParseJson(text);
    }
    catch (const FormatError& error)
    {
        throw Mistake("a JSON text", error.Message());
    }
}

void Words::ExpectEnd() const
{
    if (!IsAtEnd())
        Refuse("the end of the line");
}

void Words::Refuse(std::string expected) const
{
    throw Mistake(std::move(expected), IsAtEnd() ? "the end of the line" : '"' + std::string(Peek()) + '"');
}

void Words::RefuseWord(std::string_view known) const
{
    const auto words = Split(known, ' ');
    throw Mistake::Unknown("a known word", Peek(), std::vector<std::string>(words.begin(), words.end()));
}

std::string OtherSide(std::string bone)
{
    for (auto at = bone.find('_'); at != std::string::npos; at = bone.find('_', at + 1))
    {
        // An underscore at the very end fails both tests, so no letter behind it is read.
        const bool isOneLetter = at + 2 == bone.size() || (at + 2 < bone.size() && bone[at + 2] == '_');
        if (isOneLetter && (bone[at + 1] == 'R' || bone[at + 1] == 'L'))
        {
            // Only the first side letter is turned: "Hand_L" gives "Hand_R", while "Bone_Left" has
            // more than one letter there and stays.
            bone[at + 1] = bone[at + 1] == 'R' ? 'L' : 'R';
            break;
        }
    }
    return bone;
}

}
