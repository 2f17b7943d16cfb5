/*
 * Parses the bracketed position at the end of a node name.
 */
#include "engine/assets/node_tree.h"

#include "engine/base/text.h"

namespace Lib::Engine
{

bool TakeIndex(std::string_view& name, std::size_t& index)
{
    index = 0;
    const auto bracket = name.find('[');
    if (bracket == std::string_view::npos)
        return true;
    auto digits = name.substr(bracket + 1);
    if (!digits.ends_with(']'))
        return false;
    digits.remove_suffix(1);
    auto number = TryParseInt<std::size_t>(digits);
    // The name is cut even when the number is wrong: "Row[x]" leaves "Row", index 0 and the answer
    // false.
    name = name.substr(0, bracket);
    index = number.value_or(0);
    return number.has_value();
}

}
