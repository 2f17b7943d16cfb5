#pragma once

#include "engine/assets/ref.h"
#include "engine/base/function_ref.h"
#include "engine/render/color32.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Reads the tags of a text:
//
//   <color=#fc0> <color=red> <color=$gold>   <size=120%>   <line-height=240%>   <b>   <uppercase>   <sprite
//   name="Soft">
//
// Values may be quoted. Tags nest and may stay open. A closing tag without an opening one is ignored, and anything else
// in angle brackets is letters.

namespace Lib::Engine
{

class Sprite;

// What the tags around a character say.
struct LetterLook
{
    std::optional<Color32> Tint;
    float Scale = 1;
    float LineHeight = 0; // a factor; as both lines need it unless there is a tag
    bool IsBold = false;
    Ref<Sprite> Picture; // stands in the character's place
};

struct MarkupRules
{
    bool IsRich = true; // else every character is shown
    bool IsBold = false;
    bool IsUpper = false;

    bool operator==(const MarkupRules&) const = default;
};

// The characters that a text shows, each with its look.
struct MarkedText
{
    static constexpr std::size_t MostCharacters = 4000;
    static constexpr char32_t PictureCharacter = 0xFFFC;

    std::u32string Characters;
    std::vector<LetterLook> Looks;

    // Replaces both. A sprite that isn't found is left out.
    void Read(std::string_view text, const MarkupRules& rules, FunctionRef<Sprite*(std::string_view name)> findSprite);
};

}
