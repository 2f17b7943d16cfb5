#pragma once

#include <optional>
#include <string_view>

namespace Lib::Engine
{

struct KeyParts
{
    std::string_view MainKey;
    std::string_view SubKey;
};

// "UI/Atlas[sword]" names the part "sword" of "UI/Atlas". None for a plain key.
inline std::optional<KeyParts> ExtractKeyAndSubKey(std::string_view key)
{
    const auto begin = key.find('[');
    const auto end = key.rfind(']');
    if (begin == 0 || begin == std::string_view::npos || end == std::string_view::npos || end < begin)
        return {};
    return KeyParts{key.substr(0, begin), key.substr(begin + 1, end - begin - 1)};
}

}
