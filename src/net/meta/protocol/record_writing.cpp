/*
 * Turns a record into a JSON value by walking its type table, as the counterpart of the reading
 * side. WriteValue picks a branch by the kind of the type; the branches for classes, lists,
 * optionals and maps call it again for what they hold and hand the dialect down. The dialect makes
 * a difference in two places, booleans and lists. The record itself is only read.
 */
#include "engine/base/date_time.h"
#include "engine/base/text.h"
#include "engine/describe/raw_numbers.h"
#include "net/meta/protocol/record_json.h"

#include <cmath>

namespace Api::Protocol::Message::JsonSerializers
{

using namespace Lib::Engine;

namespace
{

// The format ends at whole seconds, so a fraction of a second is not sent.
constexpr std::string_view OUTPUT_FORMAT = "yyyy-MM-ddTHH:mm:ssK";

template <class F>
JsonValue WriteFloat(const void* value)
{
    const auto number = Load<F>(value);
    // JSON numbers have no form for NaN or infinity, so the empty value takes their place.
    return std::isfinite(number) ? JsonValue(number) : JsonValue();
}

JsonValue WriteTextForm(const void* value, const TypeInfo& type)
{
    if (&type == TypePointer<DateTime>)
        return Load<DateTime>(value).ToText(OUTPUT_FORMAT);
    if (&type == TypePointer<DateTimeOffset>)
        return Load<DateTimeOffset>(value).ToText(OUTPUT_FORMAT);
    return type.Text->Write(value);
}

JsonValue WriteEnum(const void* value, const TypeInfo& type)
{
    const auto number = LoadInteger(value, type);
    // The declared text goes before the name. A number that no member has is sent as text too, 7
    // as "7", so an enum is a text in each case.
    if (auto* member = type.Enum->Find(number))
        return member->Text ? member->Text : member->Name;
    return std::to_string(number);
}

// as a map's key, or among the elements of one text
std::string AsText(const JsonValue& json)
{
    // A text is taken bare, since WriteJson would put quotes around it.
    return json.AsText() ? *json.AsText() : WriteJson(json, JsonLayout::Compact);
}

JsonValue WriteMembers(const void* record, const ClassInfo& type, JsonDialect dialect)
{
    JsonValue::Object members;
    members.reserve(type.Order.size());
    // Each stored field gives a member, in the order of the table, even if its value is an absent
    // optional and becomes null.
    for (auto& field : type.Order)
        if (field.Row->Stored)
            members.push_back({field.Row->FileName(),
                               WriteValue(static_cast<const char*>(record) + field.Offset, *field.Row->Type, dialect)});
    return members;
}

JsonValue WriteOptional(const void* optional, const TypeInfo& type, JsonDialect dialect)
{
    std::size_t count = 0;
    // An optional is looked at as a list of at most one element. Without a value the address is
    // null.
    const void* value = type.List->Elements(optional, count);
    return value ? WriteValue(value, *type.Element, dialect) : JsonValue();
}

JsonValue WriteList(const void* list, const TypeInfo& type, JsonDialect dialect)
{
    std::size_t count = 0;
    auto* first = static_cast<const char*>(type.List->Elements(list, count));
    JsonValue::Array elements;
    for (std::size_t i = 0; i < count; ++i)
        elements.push_back(WriteValue(first + i * type.Element->Size, *type.Element, dialect));
    if (dialect == JsonDialect::Api)
        return elements;

    // The elements are already in the telemetry dialect when they are joined: true and false give
    // "1,0", and an empty list gives an empty text.
    std::string joined;
    for (std::size_t i = 0; i < count; ++i)
        joined += (i > 0 ? "," : "") + AsText(elements[i]);
    return joined;
}

JsonValue WriteMap(const void* map, const TypeInfo& type, JsonDialect dialect)
{
    JsonValue::Object entries;
    // The key goes through the same writer as a value and is then made a text, so an enum key
    // appears as its text or name.
    auto add = [&](const void* key, const void* value) {
        entries.push_back({AsText(WriteValue(key, *type.Key, dialect)), WriteValue(value, *type.Element, dialect)});
    };
    // Visit takes a plain function and an untyped pointer, so the lambda is passed by address and
    // cast back inside the call. It has to live until Visit returns.
    type.Map->Visit(map, &add,
                    [](void* call, const void* key, void* value) { (*static_cast<decltype(add)*>(call))(key, value); });
    return entries;
}

}

JsonValue WriteValue(const void* value, const TypeInfo& type, JsonDialect dialect)
{
    switch (type.Kind)
    {
    case TypeKind::Bool:
        return dialect == JsonDialect::Api ? JsonValue(Load<bool>(value)) : JsonValue(Load<bool>(value) ? 1 : 0);
    case TypeKind::Integer:
        // Without the cast, an unsigned value above 9223372036854775807 would come out negative,
        // because LoadInteger returns a signed number.
        return type.IsSigned ? JsonValue(LoadInteger(value, type))
                             : JsonValue(static_cast<std::uint64_t>(LoadInteger(value, type)));
    case TypeKind::Float:
        return type.Size == sizeof(float) ? WriteFloat<float>(value) : WriteFloat<double>(value);
    case TypeKind::String:
        // one bad byte in a name would make the peer refuse the whole body
        return ToValidUtf8(*static_cast<const std::string*>(value));
    case TypeKind::Value:
        return WriteTextForm(value, type);
    case TypeKind::Enum:
        return WriteEnum(value, type);
    case TypeKind::Class:
        return WriteMembers(value, *type.Class, dialect);
    case TypeKind::List:
        return WriteList(value, type, dialect);
    case TypeKind::Optional:
        return WriteOptional(value, type, dialect);
    case TypeKind::Map:
        return WriteMap(value, type, dialect);
    default:
        throw NotSupportedError(
            "A type that is in no type table, or points to another object, has no form in messages.");
    }
}

}
