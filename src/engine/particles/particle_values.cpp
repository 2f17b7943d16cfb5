/*
 * Reads particle numbers and colours from text, evaluates them and writes them back. FromText cuts
 * the text at ".." and turns each side into keys; a value that needs no curve is kept as a plain
 * pair, with both curve vectors empty. An empty low curve is thus the sign of constants, which
 * Mode, At and ToText test first. The same templates serve float and Color through overloads of
 * Mixed, Read and TextOf.
 */
#include "engine/particles/particle_values.h"

#include "engine/assets/palette.h"
#include "engine/base/text.h"
#include "engine/describe/type_builder.h"
#include "engine/render/color32.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <optional>

namespace Lib::Engine
{

namespace
{

template <class T>
using Keys = std::vector<ParticleKey<T>>;

// The overloads for float must stand above the templates that use them: a plain float has no
// namespace in which the compiler could find later ones.
float Mixed(float a, float b, float share) { return a + (b - a) * share; }

Color Mixed(const Color& a, const Color& b, float share)
{
    return {Mixed(a.R, b.R, share), Mixed(a.G, b.G, share), Mixed(a.B, b.B, share), Mixed(a.A, b.A, share)};
}

template <class T>
T OnCurve(const Keys<T>& keys, float time)
{
    // Strictly later, so the division below is never by 0: keys that share a time make a jump, and
    // the last of them counts from then on.
    auto next = std::ranges::find_if(keys, [&](auto& key) { return key.Time > time; });
    if (next == keys.begin())
        return next->Value;
    auto& last = next[-1];
    return next == keys.end() ? last.Value
                              : Mixed(last.Value, next->Value, (time - last.Time) / (next->Time - last.Time));
}

template <class T>
T BetweenCurves(const Keys<T>& low, const Keys<T>& high, float time, float luck)
{
    return high.empty() ? OnCurve(low, time) : Mixed(OnCurve(low, time), OnCurve(high, time), luck);
}

bool Read(std::string_view text, float& value)
{
    const auto number = TryParseFloat<float>(text);
    value = number.value_or(0);
    return number && std::isfinite(*number);
}

bool Read(std::string_view text, Color& value)
{
    const auto color = text.starts_with('$') ? Palette::Find(text) : Color::TryParse(text);
    value = color.value_or(Color());
    return color.has_value();
}

template <class T>
std::optional<Keys<T>> ReadKeys(std::string_view text)
{
    auto words = Split(text, ' ');
    std::erase(words, "");
    Keys<T> keys;
    for (auto word : words)
    {
        const auto at = word.find('@');
        ParticleKey<T> key{static_cast<float>(keys.size()) / std::max(static_cast<float>(words.size()) - 1, 1.f)};
        if (!Read(word.substr(0, at), key.Value) || (at != word.npos && !Read(word.substr(at + 1), key.Time)))
            return {};
        if (!keys.empty() && key.Time < keys.back().Time)
            return {};
        keys.push_back(key);
    }
    return keys.empty() ? std::nullopt : std::optional(keys);
}

// Writes its results only once both sides could be read, so bad text leaves the old value whole.
template <class T>
bool ReadSides(std::string_view text, T& low, T& high, Keys<T>& lowCurve, Keys<T>& highCurve)
{
    const auto dots = text.find("..");
    const bool hasTwo = dots != text.npos;
    const auto first = ReadKeys<T>(text.substr(0, dots));
    const auto second = hasTwo ? ReadKeys<T>(text.substr(dots + 2)) : first;
    if (!first || !second)
        return false;

    // Several keys on one side make curves of both: "1 .. 0 2" gets a low curve with a single key,
    // which stays at 1.
    const bool isCurved = first->size() > 1 || second->size() > 1;
    low = first->front().Value;
    high = second->front().Value;
    lowCurve = isCurved ? *first : Keys<T>();
    highCurve = isCurved && hasTwo ? *second : Keys<T>();
    return true;
}

std::string TextOf(float value) { return ToText(value); }

std::string TextOf(const Color& value)
{
    const auto [r, g, b, a] = Color32::From(value);
    return fmt::format("#{:02x}{:02x}{:02x}{:02x}", r, g, b, a);
}

template <class T>
std::string TextOf(const Keys<T>& keys)
{
    std::string text;
    for (auto& key : keys)
        text += (text.empty() ? "" : " ") + TextOf(key.Value) + "@" + TextOf(key.Time);
    return text;
}

template <class T>
std::string TextOfSides(const T& low, const T& high, const Keys<T>& lowCurve, const Keys<T>& highCurve)
{
    if (lowCurve.empty())
        return low == high ? TextOf(low) : TextOf(low) + ".." + TextOf(high);
    return highCurve.empty() ? TextOf(lowCurve) : TextOf(lowCurve) + " .. " + TextOf(highCurve);
}

}

template <class T>
void ParticleKey<T>::Describe(TypeBuilder<ParticleKey>& type)
{
    type.Define({FIELD(Time), FIELD(Value)});
}

// Describe is defined in this file, so a key of another type needs its own line here to link.
template struct ParticleKey<float>;
template struct ParticleKey<Color>;

ParticleNumberMode ParticleNumber::Mode() const
{
    if (_lowCurve.empty())
        return _low == _high ? ParticleNumberMode::Constant : ParticleNumberMode::TwoConstants;
    return _highCurve.empty() ? ParticleNumberMode::Curve : ParticleNumberMode::TwoCurves;
}

// The multiplier comes after luck has mixed the two curves. Constants don't get here, as At
// answers for them itself.
float ParticleNumber::OnCurves(float time, float luck) const
{
    return BetweenCurves(_lowCurve, _highCurve, time, luck) * CurveMultiplier;
}

std::string ParticleNumber::ToText() const { return TextOfSides(_low, _high, _lowCurve, _highCurve); }

bool ParticleNumber::FromText(std::string_view text) { return ReadSides(text, _low, _high, _lowCurve, _highCurve); }

void ParticleNumber::Describe(TypeBuilder<ParticleNumber>& type)
{
    type.Define({FIELD(_low), FIELD(_high), FIELD(_lowCurve), FIELD(_highCurve), FIELD(CurveMultiplier)});
    type.TextForm("a number, a range as \"1..3\", or a curve as \"0 1@0.2 0\" whose times rise");
}

Color ParticleColor::At(float time, float luck) const
{
    return _lowCurve.empty() ? Mixed(_low, _high, luck) : BetweenCurves(_lowCurve, _highCurve, time, luck);
}

std::string ParticleColor::ToText() const { return TextOfSides(_low, _high, _lowCurve, _highCurve); }

bool ParticleColor::FromText(std::string_view text) { return ReadSides(text, _low, _high, _lowCurve, _highCurve); }

void ParticleColor::Describe(TypeBuilder<ParticleColor>& type)
{
    type.Define({FIELD(_low), FIELD(_high), FIELD(_lowCurve), FIELD(_highCurve)});
    type.TextForm("a colour, two joined by \"..\", or a row as \"#ffffff #ff0000@0.2 #ff000000\" whose times rise");
}

}
