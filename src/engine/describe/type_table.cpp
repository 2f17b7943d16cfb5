#include "engine/describe/type_table.h"

#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/describe/built_in_values.h"
#include "engine/describe/type_names.h"

#include <algorithm>
#include <set>
#include <typeindex>

namespace Lib::Engine
{

namespace
{

// Descriptions are shared by all tables and are never freed: TypeData points at them.
std::unordered_map<std::type_index, ClassInfo*>& ClassesById()
{
    static auto& classes = *new std::unordered_map<std::type_index, ClassInfo*>;
    return classes;
}

// Texts show members of enumerations by name. Any thread may ask, so sealed names are never changed.
std::unordered_map<std::type_index, EnumInfo*>& EnumsById()
{
    static auto& enums = *new std::unordered_map<std::type_index, EnumInfo*>;
    return enums;
}

std::string EnumName(std::type_index type, int64_t number)
{
    auto found = EnumsById().find(type);
    auto* value = found != EnumsById().end() ? found->second->Find(number) : nullptr;
    return value ? value->Name : "";
}

class Sealer
{
public:
    void Link(ClassInfo& info);
    void Check(const EnumInfo& info);
    void Report(const std::string& mistake) { _mistakes += "\n" + mistake; }
    void ThrowMistakes() const;

private:
    void LinkAncestors(ClassInfo& info);
    void LinkFields(ClassInfo& info, const ClassInfo& owner, std::uint32_t offset);
    void CheckType(const ClassInfo& info, const char* member, const TypeInfo* type);
    void CheckNames(const ClassInfo& info);

    std::string _mistakes;
};

void Sealer::Link(ClassInfo& info)
{
    info.Order.clear();
    info.Whole = nullptr;
    LinkAncestors(info);
    LinkFields(info, info, 0);
    for (auto& placed : info.Order)
        if (placed.Row->IsWhole)
            info.Whole = &placed;

    for (auto& field : info.Fields)
        CheckType(info, field.Name, field.Type);
    for (auto& operation : info.Operations)
        if (operation.Argument)
            CheckType(info, operation.Name, operation.Argument);
    for (auto* companion : info.Companions)
        if (!companion->Class)
            Report(info.FullName + ": a companion is not described");
    CheckNames(info);
}

// Level by level upwards, so that each ancestor comes in with its shortest way.
void Sealer::LinkAncestors(ClassInfo& info)
{
    info.Ancestors.clear();
    std::vector<Ancestor> level{{&info, 0, false, 0}};
    while (!level.empty())
    {
        std::vector<Ancestor> next;
        for (auto& from : level)
            for (auto& base : from.Class->Bases)
            {
                if (!base.Type->Class)
                {
                    Report(info.FullName + ": a base of " + from.Class->FullName + " is not described");
                    continue;
                }
                const bool known =
                    base.Type->Class == &info ||
                    std::ranges::find(info.Ancestors, base.Type->Class, &Ancestor::Class) != info.Ancestors.end();
                if (known)
                    continue;
                Ancestor ancestor{base.Type->Class, from.Offset + base.Offset, from.IsMarker || base.IsMarker,
                                  from.Distance + 1};
                info.Ancestors.push_back(ancestor);
                next.push_back(ancestor);
            }
        level = std::move(next);
    }
}

void Sealer::LinkFields(ClassInfo& info, const ClassInfo& owner, std::uint32_t offset)
{
    for (auto& base : owner.Bases)
        if (base.Type->Class && !base.IsMarker)
            LinkFields(info, *base.Type->Class, offset + base.Offset);
    for (auto& field : owner.Fields)
        if (!field.Property)
            info.Order.push_back({&field, offset + field.Offset, &owner, offset});
}

void Sealer::CheckType(const ClassInfo& info, const char* member, const TypeInfo* type)
{
    for (auto* part = type; part; part = part->Element)
    {
        if (part->Key)
            CheckType(info, member, part->Key);
        if (part->Kind != TypeKind::Unknown)
            continue;
        Report(info.FullName + "." + member + ": its type" + (part == type ? "" : ", or a part of it,") +
               " is not described");
        return;
    }
}

void Sealer::CheckNames(const ClassInfo& info)
{
    std::set<std::string_view> names;
    for (auto& field : info.Fields)
        if (!names.insert(field.Name).second)
            Report(info.FullName + "." + field.Name + ": described twice");

    std::set<std::string_view> fileNames;
    std::set<int> keys;
    int whole = 0;
    for (auto& placed : info.Order)
    {
        auto& field = *placed.Row;
        if (field.Stored && !fileNames.insert(field.FileName()).second)
            Report(info.FullName + "." + field.Name + ": a second member with this name in files");
        if (field.Key >= 0 && !keys.insert(field.Key).second)
            Report(info.FullName + "." + field.Name + ": a second member with key " + std::to_string(field.Key));
        if (field.IsWhole && ++whole == 2)
            Report(info.FullName + "." + field.Name + ": a second member that stands for the whole record");
    }
}

void Sealer::Check(const EnumInfo& info)
{
    std::set<std::string_view> names;
    for (auto& value : info.Values)
    {
        if (!names.insert(value.Name).second)
            Report(info.FullName + "." + value.Name + ": described twice");
        if (value.Text && value.Text != std::string_view(value.Name) && !names.insert(value.Text).second)
            Report(info.FullName + "." + value.Name + ": a second member with the text " + value.Text);
    }
}

void Sealer::ThrowMistakes() const
{
    if (!_mistakes.empty())
        throw InvalidOperationError("The type table has mistakes:" + _mistakes);
}

}

TypeTable::TypeTable()
{
    DescribeBuiltInValues();
    SetEnumNameFinder(&EnumName);
}

TypeTable& Types()
{
    static auto& types = *new TypeTable;
    return types;
}

ClassInfo* StartClass(TypeInfo& type, const std::type_info& id)
{
    if (type.Class)
        return nullptr;
    auto* info = new ClassInfo;
    info->FullName = FullNameOf(id);
    info->Name = ShortNameOf(info->FullName);
    info->Type = &type;
    info->Id = &id;
    type.Kind = TypeKind::Class;
    type.Class = info;
    ClassesById()[id] = info;
    return info;
}

EnumInfo* StartEnum(TypeInfo& type, const std::type_info& id)
{
    if (type.Enum)
        return nullptr;
    auto* info = new EnumInfo;
    info->FullName = FullNameOf(id);
    info->Name = ShortNameOf(info->FullName);
    info->Type = &type;
    info->Id = &id;
    type.Kind = TypeKind::Enum;
    type.Enum = info;
    EnumsById()[id] = info;
    return info;
}

void TypeTable::Enter(ClassInfo& info)
{
    auto& named = _byName[info.Name];
    if (std::ranges::find(named, &info) != named.end())
        return;
    for (auto& field : info.Fields)
        field.NonPublic |= field.Name[0] == '_';
    named.push_back(&info);
    if (info.FullName != info.Name)
        _byName[info.FullName].push_back(&info);
    _classes.push_back(&info);
    for (auto& field : info.Fields)
        if (field.AddParts)
            field.AddParts(*this);
}

void TypeTable::Enter(EnumInfo& info)
{
    if (std::ranges::find(_enums, &info) == _enums.end())
        _enums.push_back(&info);
}

void TypeTable::Seal()
{
    Sealer sealer;
    for (auto i = _sealed; i < _classes.size(); ++i)
    {
        auto& info = const_cast<ClassInfo&>(*_classes[i]);
        sealer.Link(info);
        if (_byName[info.FullName].front() != &info)
            sealer.Report(info.FullName + ": two classes have this name");
    }
    for (auto i = _sealedEnums; i < _enums.size(); ++i)
        sealer.Check(*_enums[i]);
    sealer.ThrowMistakes();
    _sealed = _classes.size();
    _sealedEnums = _enums.size();
}

const ClassInfo* TypeTable::Find(std::string_view name) const
{
    auto found = _byName.find(name);
    return found != _byName.end() && found->second.size() == 1 ? found->second.front() : nullptr;
}

const EnumInfo* TypeTable::FindEnum(std::string_view name) const
{
    const EnumInfo* found = nullptr;
    for (auto* info : _enums)
    {
        if (info->FullName == name)
            return info;
        if (info->Name != name)
            continue;
        if (found)
            return nullptr;
        found = info;
    }
    return found;
}

const ClassInfo* FindType(const std::type_info& id)
{
    auto found = ClassesById().find(id);
    return found != ClassesById().end() ? found->second : nullptr;
}

const std::string& NameInFiles(const ClassInfo& type)
{
    return Types().Find(type.Name) == &type ? type.Name : type.FullName;
}

void ThrowNotDescribed(const std::type_info& id)
{
    throw InvalidOperationError(FullNameOf(id) + " is in no type table.");
}

}
