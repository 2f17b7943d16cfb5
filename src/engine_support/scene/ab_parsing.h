#pragma once

#include "engine/assets/object.h"

#include <optional>
#include <string_view>

namespace Lib::Engine
{

// The A/B variant of an asset for a flag is named after it: "Sword#Sharper_target".
struct ABParsing
{
    static constexpr char DELIM = '#';

    struct Parts
    {
        std::string_view Path;
        std::optional<std::string_view> Flag; // none without a "#"; may itself hold further ones

        bool operator==(const Parts&) const = default;
    };

    // splits at the first "#"
    static Parts Parse(std::string_view path)
    {
        const auto end = path.find(DELIM);
        if (end == std::string_view::npos)
            return {path, {}};
        return {path.substr(0, end), path.substr(end + 1)};
    }

    // of the object's name
    static std::optional<std::string_view> GetABFlag(const Object& object) { return Parse(object.Name()).Flag; }
    static bool HasABFlag(const Object& object) { return !GetABFlag(object).value_or("").empty(); }
};

}
