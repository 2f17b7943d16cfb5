#include "engine/describe/class_info.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void SetRows(ClassInfo& info, std::span<const Field> fields, std::span<const BaseInfo> bases)
{
    info.Fields.assign(fields.begin(), fields.end());
    info.Bases.assign(bases.begin(), bases.end());
}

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
