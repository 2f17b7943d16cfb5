#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <variant>
#include <vector>

// Format("{0} of {1:F1}", name, amount)
//
// {n} or {n:spec}; {{ and }} are braces. A missing argument, an unknown spec or an unclosed brace is a FormatError.
//
//   none                     integers; the shortest float that reads back equal; True, False; a member's name
//   0, 00, 000, 0000, D2, D3 whole number, at least so many digits
//   F1, F2                   fixed decimals
//   0.#, 0.##, 0.###         at most so many decimals, no trailing zeros
//   n3                       three decimals, thousands separated by commas
//
// Rounding works on the shortest decimal text, halves away from zero, so 0.125 shows as 0.13 and 2.675 as 2.68. A
// result of zero has no sign. Specs leave texts and truth values as they are.

namespace Lib::Engine
{

template <class T>
concept HasToString = requires(const T& value) {
    { value.ToString() } -> std::convertible_to<std::string>;
};

// A value to be formatted later, maybe on another thread: it owns its text. One without a value gives no text.
class FormatArgument
{
public:
    struct EnumValue
    {
        std::type_index Type;
        int64_t Number;
    };
    using Variant = std::variant<std::monostate, bool, int64_t, uint64_t, float, double, std::string, EnumValue>;

    FormatArgument() = default;
    FormatArgument(std::nullptr_t) {}
    FormatArgument(std::nullopt_t) {}
    FormatArgument(char value) : _value(std::string(1, value)) {}
    FormatArgument(float value) : _value(value) {}
    FormatArgument(double value) : _value(value) {}
    FormatArgument(std::string value) : _value(std::move(value)) {}
    FormatArgument(std::string_view value) : _value(std::string(value)) {}
    FormatArgument(const char* value)
    {
        if (value)
            _value = std::string(value);
    }

    // a template, because pointers would turn into a plain bool
    template <std::same_as<bool> B>
    FormatArgument(B value) : _value(value)
    {}

    template <std::signed_integral I>
    FormatArgument(I value) : _value(static_cast<int64_t>(value))
    {}

    template <std::unsigned_integral I>
        requires(!std::same_as<I, bool>)
    FormatArgument(I value) : _value(static_cast<uint64_t>(value))
    {}

    template <class E>
        requires std::is_enum_v<E>
    FormatArgument(E value) : _value(EnumValue{typeid(E), static_cast<int64_t>(value)})
    {}

    template <HasToString T>
    FormatArgument(const T& value) : _value(std::string(value.ToString()))
    {}

    template <class T>
    FormatArgument(const std::optional<T>& value)
    {
        if (value)
            *this = FormatArgument(*value);
    }

    const Variant& Value() const { return _value; }

private:
    Variant _value;
};

std::string FormatList(std::string_view text, std::span<const FormatArgument> arguments);

template <class... Args>
std::string Format(std::string_view text, const Args&... args)
{
    if constexpr (sizeof...(Args) == 0)
        return FormatList(text, {});
    else
    {
        const FormatArgument arguments[] = {FormatArgument(args)...};
        return FormatList(text, arguments);
    }
}

// The arguments for a later FormatList.
template <class... Args>
std::vector<FormatArgument> FormatArguments(const Args&... args)
{
    std::vector<FormatArgument> arguments;
    arguments.reserve(sizeof...(Args));
    (arguments.emplace_back(args), ...);
    return arguments;
}

// Gives the name of an enumeration's member, or an empty text for an unknown type or number. The type tables install
// theirs before the first thread starts; without one, members print as numbers.
using EnumNameFinder = std::string (*)(std::type_index type, int64_t number);
void SetEnumNameFinder(EnumNameFinder finder);

}
