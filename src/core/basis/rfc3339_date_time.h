#pragma once

#include "engine/base/date_time.h"

#include <compare>
#include <string_view>

namespace Lib::Basis
{

// A date that the meta server sent as text. Equal instants are equal, whatever their offsets.
struct RFC3339DateTime
{
    Engine::DateTimeOffset Value;

    RFC3339DateTime() = default;
    explicit RFC3339DateTime(std::string_view text) : Value(Parse(text)) {}

    // As "2024-05-01T10:00:00Z", maybe with 2 to 6 decimals of a second. Whole seconds and two decimals may have an
    // offset or nothing in place of the Z; nothing means universal time. Any other text is an ArgumentError.
    static Engine::DateTimeOffset Parse(std::string_view formattedDateTime);

    auto operator<=>(const RFC3339DateTime&) const = default;
};

}
