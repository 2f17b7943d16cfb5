/*
 * Climbs from a class to its bases through the type information of the Itanium C++ ABI,
 * recursively, until the wanted class turns up or the bases run out.
 */
#include "engine/base/class_relation.h"

#include <cxxabi.h>

#include <algorithm>
#include <span>

namespace Lib::Engine
{

bool IsKindOf(const std::type_info& type, const std::type_info& base)
{
    if (type == base)
        return true;
    if (auto* single = dynamic_cast<const abi::__si_class_type_info*>(&type))
        return IsKindOf(*single->__base_type, base);
    // Classes with several bases, or with a virtual or non-public one, are described by this type.
    if (auto* several = dynamic_cast<const abi::__vmi_class_type_info*>(&type))
        return std::ranges::any_of(std::span(several->__base_info, several->__base_count),
                                   [&](auto& parent) { return IsKindOf(*parent.__base_type, base); });
    return false;
}

}
