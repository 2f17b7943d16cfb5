#pragma once

#include "engine/base/error.h"
#include "engine/base/text.h"

#include <fmt/format.h>

#include <functional>
#include <initializer_list>
#include <limits>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Lib::Engine
{

// A switch of a program's command line, and what it sets.
struct Switch
{
    std::string_view Name;
    bool* IsOn = nullptr;                                    // takes no value
    std::function<void(const std::string& value)> Read = {}; // a FormatError says what it takes

    Switch(std::string_view name, bool& isOn) : Name(name), IsOn(&isOn) {}
    Switch(std::string_view name, decltype(Read) read) : Name(name), Read(std::move(read)) {}

    template <class T>
        requires requires(T& text, const std::string& value) { text = value; }
    Switch(std::string_view name, T& text) : Switch(name, [&text](auto& value) { text = value; })
    {}

    // also an optional one
    template <class T, class Number = decltype(std::optional(std::declval<T>()))::value_type>
        requires std::is_arithmetic_v<Number>
    Switch(std::string_view name, T& number, std::type_identity_t<Number> least = std::numeric_limits<Number>::lowest(),
           std::type_identity_t<Number> most = std::numeric_limits<Number>::max())
        : Switch(name, [=, &number](auto& value) { number = NumberOf(value, least, most); })
    {}

    template <class Number>
    static Number NumberOf(std::string_view text, Number least, Number most)
    {
        std::optional<Number> number;
        if constexpr (std::is_integral_v<Number>)
            number = TryParseInt<Number>(text);
        else
            number = TryParseFloat<Number>(text);
        return number && least <= *number && *number <= most
                   ? *number
                   : throw FormatError(fmt::format("a number from {} to {}", least, most));
    }
};

// Reads the words behind a program's name:
//
//     ReadSwitches(words, {{"--testing", options.IsTesting}, {"--port", options.Port}, {"--at", options.At, 0, 3600}});
//
// Whatever is wrong is an ArgumentError, also a word without a switch, unless somebody takes the others.
void ReadSwitches(std::span<const char* const> words, std::initializer_list<Switch> switches,
                  std::vector<std::string>* others = nullptr);

}
