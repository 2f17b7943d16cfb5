#include "engine/describe/class_info.h"

namespace Lib::Engine
{

int ClassInfo::DistanceTo(const ClassInfo& other) const
{
    if (this == &other)
        return 0;
    for (auto& ancestor : Ancestors)
        if (ancestor.Class == &other)
            return ancestor.Distance;
    return -1;
}

const EnumValue* EnumInfo::Find(std::int64_t number) const
{
    for (auto& value : Values)
        if (value.Number == number)
            return &value;
    return nullptr;
}

const EnumValue* EnumInfo::Find(std::string_view nameOrText) const
{
    for (auto& value : Values)
        if (nameOrText == value.Name || (value.Text && nameOrText == value.Text))
            return &value;
    return nullptr;
}

}
