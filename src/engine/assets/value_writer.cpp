#include "engine/assets/value_writer.h"

#include "engine/assets/number_list.h"
#include "engine/base/error.h"
#include "engine/describe/raw_numbers.h"
#include "engine/describe/type_table.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace Lib::Engine
{

namespace
{

const char* Bytes(const void* value) { return static_cast<const char*>(value); }

JsonValue WriteInteger(const void* value, const TypeInfo& type)
{
    if (type.Size == 8 && !type.IsSigned)
        return Load<std::uint64_t>(value);
    return LoadInteger(value, type);
}

template <class F>
JsonValue WriteFraction(F number)
{
    if (std::isnan(number))
        return "nan";
    if (std::isinf(number))
        return number < 0 ? "-inf" : "inf";
    // whole numbers have no point, like those written by hand
    constexpr F exact = 1 << 24;
    if (number == std::trunc(number) && std::abs(number) <= exact && !(number == 0 && std::signbit(number)))
        return static_cast<std::int64_t>(number);
    return number;
}

JsonValue WriteEnum(const void* value, const TypeInfo& type)
{
    const auto number = LoadInteger(value, type);
    auto nameOf = [](const EnumValue& member) { return member.Text ? member.Text : member.Name; };
    if (auto* member = type.Enum->Find(number))
        return nameOf(*member);
    if (!type.Enum->IsBits)
        return number;
    std::string text;
    std::int64_t rest = number;
    for (auto& member : type.Enum->Values)
    {
        if (member.Number == 0 || (rest & member.Number) != member.Number)
            continue;
        text += (text.empty() ? "" : "|") + std::string(nameOf(member));
        rest &= ~member.Number;
    }
    return rest == 0 && !text.empty() ? JsonValue(text) : JsonValue(number);
}

std::string KeyText(const JsonValue& key)
{
    if (auto* text = key.AsText())
        return *text;
    return WriteJson(key, JsonLayout::Compact);
}

}

JsonValue ValueWriter::Write(const void* value, const TypeInfo& type, const void* standard)
{
    switch (type.Kind)
    {
    case TypeKind::Bool:
        return *static_cast<const bool*>(value);
    case TypeKind::Integer:
        return WriteInteger(value, type);
    case TypeKind::Float:
        return type.Size == 4 ? WriteFraction(Load<float>(value)) : WriteFraction(Load<double>(value));
    case TypeKind::String:
        return *static_cast<const std::string*>(value);
    case TypeKind::Value:
        return type.Text->Write(value);
    case TypeKind::Enum:
        return WriteEnum(value, type);
    case TypeKind::Class:
        return WriteClass(value, type, standard);
    case TypeKind::Optional:
    case TypeKind::Wrapper:
    {
        std::size_t count = 0, standards = 0;
        auto* element = type.List->Elements(value, count);
        auto* other = standard ? type.List->Elements(standard, standards) : nullptr;
        return count ? Write(element, *type.Element, standards ? other : nullptr) : JsonValue();
    }
    case TypeKind::List:
        return WriteList(value, type, standard);
    case TypeKind::Map:
        return WriteMap(value, type);
    case TypeKind::Owned:
        return WriteOwned(value, type);
    case TypeKind::Shared:
        if (type.Pointer->Get(value) && !type.Pointer->IsShared(value))
            return WriteOwned(value, type);
        [[fallthrough]];
    case TypeKind::Reference:
        return type.Pointer->Get(value) && _references ? JsonValue(_references->Write(value, type)) : JsonValue();
    case TypeKind::Any:
    {
        auto& any = *static_cast<const Value*>(value);
        return any.HasValue() ? Write(any.Data(), *any.Type()) : JsonValue();
    }
    case TypeKind::Unknown:
        break;
    }
    throw InvalidOperationError("A value of a type that is not described cannot be written.");
}

JsonValue ValueWriter::WriteClass(const void* value, const TypeInfo& type, const void* standard)
{
    if (type.Text)
        return type.Text->Write(value);
    if (auto* whole = type.Class->Whole)
        return Write(Bytes(value) + whole->Offset, *whole->Row->Type,
                     standard ? Bytes(standard) + whole->Offset : nullptr);
    return WriteMembers(value, *type.Class, standard ? standard : type.Class->New ? DefaultOf(*type.Class) : nullptr);
}

JsonValue::Object ValueWriter::WriteMembers(const void* object, const ClassInfo& type, const void* standard)
{
    JsonValue::Object members;
    for (auto& [row, offset, owner, ownerOffset] : type.Order)
    {
        if (!row->Stored)
            continue;
        auto* member = Bytes(object) + offset;
        auto* usual = standard ? Bytes(standard) + offset : nullptr;
        if (_defaults == Defaults::LeaveOut && usual && EqualValues(member, usual, *row->Type))
            continue;
        members.push_back({row->FileName(), Write(member, *row->Type, usual)});
    }
    return members;
}

JsonValue ValueWriter::WriteList(const void* value, const TypeInfo& type, const void* standard)
{
    std::size_t count = 0, standards = 0;
    auto* element = Bytes(type.List->Elements(value, count));
    if (count >= _packFrom && (type.Element->Kind == TypeKind::Integer || type.Element->Kind == TypeKind::Float))
        return PackList(value, type);
    // only arrays of a fixed length keep the elements that the constructor gave them
    auto* usual = standard && !type.List->Resize ? Bytes(type.List->Elements(standard, standards)) : nullptr;
    JsonValue::Array elements;
    elements.reserve(count);
    for (std::size_t i = 0; i < count; ++i)
        elements.push_back(
            Write(element + i * type.Element->Size, *type.Element, usual ? usual + i * type.Element->Size : nullptr));
    return elements;
}

JsonValue ValueWriter::WriteMap(const void* value, const TypeInfo& type)
{
    struct Fill
    {
        ValueWriter& Writer;
        const TypeInfo& Type;
        JsonValue::Object Members;
    } fill{*this, type, {}};
    type.Map->Visit(value, &fill, [](void* context, const void* key, void* element) {
        auto& [writer, mapType, members] = *static_cast<Fill*>(context);
        members.push_back({KeyText(writer.Write(key, *mapType.Key)), writer.Write(element, *mapType.Element)});
    });
    return std::move(fill.Members);
}

JsonValue ValueWriter::WriteOwned(const void* value, const TypeInfo& type)
{
    auto object = Pointed(value, type);
    if (!object.Object)
        return {};
    if (!object.Class)
        throw InvalidOperationError("An object under " + type.Element->Class->FullName +
                                    " cannot be written: its class is not described.");
    if (object.Class == type.Element->Class)
        return Write(object.Object, *object.Class->Type);
    JsonValue::Object members{{"$type", NameInFiles(*object.Class)}};
    std::ranges::move(WriteMembers(object.Object, *object.Class, DefaultOf(*object.Class)),
                      std::back_inserter(members));
    return members;
}

}
