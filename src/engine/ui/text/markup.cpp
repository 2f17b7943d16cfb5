#include "engine/ui/text/markup.h"

#include "engine/assets/palette.h"
#include "engine/base/text.h"
#include "engine/render/sprite.h"

#include <algorithm>

namespace Lib::Engine
{

namespace
{

// Farther than this no end is looked for, so that a text full of "<" costs no more than another.
constexpr std::size_t longestTag = 80;

constexpr float largestPercentage = 1000;

std::string_view Unquoted(std::string_view value)
{
    const bool isQuoted = value.size() >= 2 && (value[0] == '"' || value[0] == '\'') && value.back() == value[0];
    return isQuoted ? value.substr(1, value.size() - 2) : value;
}

std::optional<Color> ColorOf(std::string_view value)
{
    static constexpr std::pair<std::string_view, Color> plain[] = {
        {"white", Color::White()}, {"black", Color::Black()}, {"red", {1, 0, 0, 1}},
        {"green", {0, 1, 0, 1}},   {"blue", {0, 0, 1, 1}},
    };
    for (auto& [name, color] : plain)
        if (value == name)
            return color;
    if (value.starts_with('$'))
        return Palette::Find(value);
    if (value.size() != 4 && value.size() != 5)
        return Color::TryParse(value);

    // each digit stands for two
    std::string doubled(1, value[0]);
    for (char digit : value.substr(1))
        doubled.append(2, digit);
    return Color::TryParse(doubled);
}

// 1.2 for "120%"
std::optional<float> FactorOf(std::string_view value)
{
    const auto percent = value.ends_with('%') ? TryParseFloat<float>(value.substr(0, value.size() - 1)) : std::nullopt;
    if (percent && *percent >= 0 && *percent <= largestPercentage)
        return *percent / 100;
    return {};
}

// The tags that are open, the innermost last.
class OpenTags
{
public:
    void Clear()
    {
        _colors.clear();
        _scales.clear();
        _lineHeights.clear();
        _bold = _upper = 0;
    }

    // False for what is no tag.
    bool Take(std::string_view tag) { return tag.starts_with('/') ? Close(tag.substr(1)) : Open(tag); }

    bool IsUpper() const { return _upper > 0; }

    LetterLook Look() const
    {
        return {
            .Tint = _colors.empty() ? std::optional<Color32>() : Color32::From(_colors.back()),
            .Scale = _scales.empty() ? 1 : _scales.back(),
            .LineHeight = _lineHeights.empty() ? 0 : _lineHeights.back(),
            .IsBold = _bold > 0,
            .Picture = nullptr,
        };
    }

private:
    bool Open(std::string_view tag)
    {
        if (tag == "b" || tag == "uppercase")
        {
            ++(tag == "b" ? _bold : _upper);
            return true;
        }
        const auto equals = tag.find('=');
        if (equals == std::string_view::npos)
            return false;
        const auto name = tag.substr(0, equals);
        const auto value = Unquoted(tag.substr(equals + 1));
        return (name == "color" && Push(_colors, ColorOf(value))) ||
               (name == "size" && Push(_scales, FactorOf(value))) ||
               (name == "line-height" && Push(_lineHeights, FactorOf(value)));
    }

    bool Close(std::string_view name)
    {
        if (name == "b")
            _bold = std::max(_bold - 1, 0);
        else if (name == "uppercase")
            _upper = std::max(_upper - 1, 0);
        else if (name == "color")
            Pop(_colors);
        else if (name == "size")
            Pop(_scales);
        else if (name == "line-height")
            Pop(_lineHeights);
        else
            return false;
        return true;
    }

    template <class T>
    static bool Push(std::vector<T>& values, const std::optional<T>& value)
    {
        if (value)
            values.push_back(*value);
        return value.has_value();
    }

    static void Pop(auto& values)
    {
        if (!values.empty())
            values.pop_back();
    }

    std::vector<Color> _colors;
    std::vector<float> _scales;
    std::vector<float> _lineHeights;
    int _bold = 0;
    int _upper = 0;
};

// What stands between the angle brackets with which the text begins; empty when it doesn't.
std::string_view BracketedAtStart(std::string_view text)
{
    const auto end = text.starts_with('<') ? text.substr(0, longestTag).find_first_of("<>", 1) : std::string_view::npos;
    return end != std::string_view::npos && text[end] == '>' ? text.substr(1, end - 1) : std::string_view();
}

}

void MarkedText::Read(std::string_view text, const MarkupRules& rules,
                      FunctionRef<Sprite*(std::string_view)> findSprite)
{
    constexpr std::string_view spriteTag = "sprite name=";

    [[clang::no_destroy]] static OpenTags open;
    open.Clear();
    Characters.clear();
    Looks.clear();

    auto add = [&](char32_t character, Sprite* picture) {
        Characters += rules.IsUpper || open.IsUpper() ? ToUpper(character) : character;
        auto& look = Looks.emplace_back(open.Look());
        look.IsBold |= rules.IsBold;
        look.Picture = picture;
    };
    for (std::size_t position = 0; position < text.size() && Characters.size() < MostCharacters;)
    {
        const auto tag = rules.IsRich ? BracketedAtStart(text.substr(position)) : std::string_view();
        const bool isSprite = tag.starts_with(spriteTag);
        if (!isSprite && !open.Take(tag))
        {
            add(ReadCharacter(text, position), nullptr);
            continue;
        }
        position += tag.size() + 2;
        if (auto* sprite = isSprite ? findSprite(Unquoted(tag.substr(spriteTag.size()))) : nullptr)
            add(PictureCharacter, sprite);
    }
}

}
