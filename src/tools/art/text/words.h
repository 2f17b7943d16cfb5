#pragma once

#include "engine/assets/content_fault.h"
#include "engine/assets/json.h"
#include "engine/base/error.h"
#include "engine/base/vectors.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Art
{

// Where a line stands, for faults.
struct TextPlace
{
    std::string File;
    int Line = 0;

    Engine::ContentFault Fault(std::string expected, std::string found) const;
};

// Its message is what was expected.
struct Mistake : Engine::FormatError
{
    Mistake(std::string expected, std::string found) : FormatError(std::move(expected)), Found(std::move(found)) {}

    // "a paint, such as gold": with the known name that is nearest
    static Mistake Unknown(std::string_view kind, std::string_view name, std::span<const std::string> known);

    std::string Found;
};

// One line of a model, clip or picture text, taken from the left. "//" begins a comment and "|" only helps the eye.
// A JSON text in brackets, braces or quotes is one word. What doesn't fit throws a Mistake.
class Words
{
public:
    // A line goes on while a bracket or brace is open. Empty ones are left out.
    static std::vector<Words> LinesOf(const std::string& file, std::string_view text);

    const TextPlace& Place() const { return _place; }
    bool IsAtEnd() const { return _next == _words.size(); }
    bool IsAtNumber() const;

    // empty at the end
    std::string_view Peek() const { return IsAtEnd() ? std::string_view() : _words[_next]; }

    bool Skip(std::string_view word);
    std::string TakeWord(const char* expected);
    float TakeNumber(float least = -1000, float most = 1000);
    float TakeSize(); // above 0
    int TakeCount(int least, int most);
    Engine::Vector3 TakeVector(float most = 1000);
    Engine::Vector4 TakeColor();
    Engine::JsonValue TakeJson();
    void ExpectEnd() const;

    // both about the next word
    [[noreturn]] void Refuse(std::string expected) const;
    [[noreturn]] void RefuseWord(std::string_view known) const; // those that may stand here, with blanks between

private:
    TextPlace _place;
    std::vector<std::string> _words;
    std::size_t _next = 0;
};

// "Bone_L_Arm" for "Bone_R_Arm" and the reverse; any other name stays.
std::string OtherSide(std::string bone);

}
