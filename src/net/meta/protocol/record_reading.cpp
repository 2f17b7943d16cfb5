/*
 * Fills a C++ record from parsed JSON, guided by the record's type table instead of code for each
 * message. ReadValue starts a MemberReader without a name; its Read picks a branch by the kind of
 * the type and calls itself for the elements of lists, optionals and maps, while ReadMembers makes
 * a new reader for each member, so that errors carry that member's name. Values are stored as they
 * are read, so a SerializationError can leave the record partly filled. ParseMessage is the step
 * before, from text to JSON value.
 */
#include "battle/foundation/model/character_profile.h"
#include "core/basis/rfc3339_date_time.h"
#include "engine/base/format.h"
#include "engine/base/text.h"
#include "engine/describe/raw_numbers.h"
#include "engine/describe/values.h"
#include "net/meta/protocol/private_meta_data.h"
#include "net/meta/protocol/record_json.h"

#include <cmath>
#include <limits>

namespace Api::Protocol::Message::JsonSerializers
{

using namespace Lib::Engine;

namespace
{

// The server keeps these as the client sent them, and has something else in their place until then.
bool IsProfile(const TypeInfo& type)
{
    using namespace Mechanic::Profile::Model;
    // An optional profile is judged by what it would hold, so that it stays absent when the server
    // sends something else.
    const auto* record = type.Kind == TypeKind::Optional ? type.Element : &type;
    return record == TypePointer<CharacterProfile> || record == TypePointer<PrivateMetaData>;
}

// Reads the value of one member, whose name its errors give.
class MemberReader
{
public:
    // The name is only viewed, so its text has to outlive the reader. An empty name stands for the
    // outermost value.
    explicit MemberReader(std::string_view name) : _name(name) {}

    void Read(void* value, const TypeInfo& type, const JsonValue& json) const
    {
        // Returning before the switch leaves the target as it was: null does not empty an optional
        // or a list that already holds something.
        if (json.IsNull() || (IsProfile(type) && !json.AsObject()))
            return;

        switch (type.Kind)
        {
        case TypeKind::Bool:
            return Store(value, Expect(json.AsBool(), "a boolean"));
        case TypeKind::Integer:
            return ReadInteger(value, type, json);
        case TypeKind::Float:
            return ReadFloat(value, type, json);
        case TypeKind::String:
            return ReadText(*static_cast<std::string*>(value), json);
        case TypeKind::Value:
            return ReadTextForm(value, type, Expect(json.AsText(), "a text"));
        case TypeKind::Enum:
            // A text is looked up among the members. A number is only checked against the range of
            // the underlying integer, so one that no member has is stored as well.
            return json.AsText() ? ReadEnumText(value, type, *json.AsText()) : ReadInteger(value, type, json);
        case TypeKind::Class:
            return ReadMembers(value, *type.Class, Expect(json.AsObject(), "an object"));
        case TypeKind::List:
            return ReadList(value, type, Expect(json.AsArray(), "an array"));
        case TypeKind::Optional:
            // A present optional is read as a list of one element, through the same Resize and
            // Elements.
            return ReadElements(value, type, {&json, 1});
        case TypeKind::Map:
            return ReadMap(value, type, Expect(json.AsObject(), "an object"));
        default:
            // This depends on the declared type and not on what the peer sent, so it is no
            // SerializationError.
            throw NotSupportedError(Format("The type of \"{0}\" has no form in messages.", _name));
        }
    }

private:
    [[noreturn]] void Fail(JsonErrorCode code, std::string_view expected) const
    {
        throw SerializationError(code, _name.empty() ? Format("Expected {0}.", expected)
                                                     : Format("Expected {0} at '{1}'.", expected, _name));
    }

    template <class T>
    const T& Expect(const T* found, std::string_view expected) const
    {
        // The As functions give null for another kind of value, and here that becomes the error.
        if (!found)
            Fail(JsonErrorCode::UnexpectedToken, expected);
        return *found;
    }

    // Wide enough for every integer of 64 bits.
    long double Number(const JsonValue& json) const
    {
        // A whole number is held in one of two forms, which are tried before the fraction. What is
        // none of the three, such as a text, fails as a wrong token.
        if (auto* integer = json.AsInteger())
            return static_cast<long double>(*integer);
        if (auto* large = json.AsLargeInteger())
            return static_cast<long double>(*large);
        return Expect(json.AsFraction(), "a number");
    }

    void ReadInteger(void* value, const TypeInfo& type, const JsonValue& json) const
    {
        const auto number = Number(json);
        // Shifts 64 set bits down to the width of the target, less one bit for a sign. With Size 4
        // and a sign the shift is 64 - 32 + 1 = 33, which leaves 2147483647; with Size 1 and no
        // sign it is 56, which leaves 255.
        const auto largest =
            std::numeric_limits<std::uint64_t>::max() >> (64 - 8 * type.Size + (type.IsSigned ? 1 : 0));
        const auto highest = static_cast<long double>(largest);
        // The lower bound of a signed type lies one further from zero than the upper, such as -128
        // against 127. A fraction passes if it is whole: 3.0 is read as 3, while 3.5 fails.
        if (number > highest || number < (type.IsSigned ? -highest - 1 : 0) ||
            (json.AsFraction() && number != std::trunc(number)))
            Fail(JsonErrorCode::NumberOutOfRange, "a whole number that fits");
        // A negative number goes through the signed type first, because C++ leaves its direct
        // conversion from floating point to unsigned undefined.
        StoreInteger(value, type,
                     number < 0 ? static_cast<std::uint64_t>(static_cast<std::int64_t>(number))
                                : static_cast<std::uint64_t>(number));
    }

    void ReadFloat(void* value, const TypeInfo& type, const JsonValue& json) const
    {
        const auto number = static_cast<double>(Number(json));
        if (type.Size == sizeof(double))
            return Store(value, number);
        // A number such as 1e39 is finite as a double but infinite as a float, and is refused
        // instead of being stored that way.
        if (!std::isfinite(static_cast<float>(number)))
            Fail(JsonErrorCode::NumberOutOfRange, "a number that fits");
        Store(value, static_cast<float>(number));
    }

    void ReadText(std::string& text, const JsonValue& json) const
    {
        if (json.AsArray() || json.AsObject())
            Fail(JsonErrorCode::UnexpectedToken, "a text");
        // The compact JSON of a lone number or boolean is its text: 12 gives "12". Null does not
        // get here, as Read has already returned for it.
        text = json.AsText() ? *json.AsText() : WriteJson(json, JsonLayout::Compact);
    }

    void ReadTextForm(void* value, const TypeInfo& type, const std::string& text) const
    {
        // The two date types are recognised by the address of their type info and go through the
        // RFC 3339 parser. Other value types bring their own Read, whose false means that the text
        // does not fit.
        if (&type == TypePointer<DateTime>)
            Store(value, ParseDate(text).Utc());
        else if (&type == TypePointer<DateTimeOffset>)
            Store(value, ParseDate(text));
        else if (!type.Text->Read(value, text))
            Fail(JsonErrorCode::InvalidText, type.Text->Expected);
    }

    static DateTimeOffset ParseDate(const std::string& text)
    {
        // The parser's ArgumentError is wrapped, so that a bad date reaches the caller as the same
        // error type as other bad values. The original is kept as the inner exception.
        try
        {
            return Lib::Basis::RFC3339DateTime::Parse(text);
        }
        catch (const ArgumentError&)
        {
            throw SerializationError(JsonErrorCode::InvalidText,
                                     "Failed to parse '" + text + "' as RFC3339 datetime string.",
                                     std::current_exception());
        }
    }

    void ReadEnumText(void* value, const TypeInfo& type, std::string_view text) const
    {
        const auto& members = type.Enum->Values;
        // All declared texts are compared exactly before a name is compared without regard to
        // case, so a member's Text wins over an equal Name of another member.
        auto member = std::ranges::find_if(members, [&](const EnumValue& m) { return m.Text && m.Text == text; });
        if (member == members.end())
            member =
                std::ranges::find_if(members, [&](const EnumValue& m) { return EqualsIgnoringCase(m.Name, text); });
        if (member == members.end())
            Fail(JsonErrorCode::InvalidText, "a member of " + type.Enum->Name);
        StoreInteger(value, type, static_cast<std::uint64_t>(member->Number));
    }

    static void ReadMembers(void* record, const ClassInfo& type, const JsonValue::Object& members)
    {
        // Goes by the members that arrived, so a field without one keeps its default. Only stored
        // fields are matched, by the file name that the writer uses too. Should a name come twice,
        // the later value is read over the earlier one.
        for (auto& [name, json] : members)
            for (auto& field : type.Order)
                if (field.Row->Stored && name == field.Row->FileName())
                {
                    MemberReader(name).Read(static_cast<char*>(record) + field.Offset, *field.Row->Type, json);
                    break;
                }
    }

    void ReadList(void* list, const TypeInfo& type, const JsonValue::Array& array) const
    {
        // Without Resize the length belongs to the type, and the message cannot set it.
        if (!type.List->Resize)
            throw NotSupportedError(Format("\"{0}\" is a list of a fixed length.", _name));
        ReadElements(list, type, array);
    }

    void ReadElements(void* list, const TypeInfo& type, std::span<const JsonValue> elements) const
    {
        // The size has to be set before the address is asked for, since resizing may move the
        // elements. They are then stepped through as raw bytes, Element->Size apart.
        type.List->Resize(list, elements.size());
        std::size_t count = 0;
        auto* first = static_cast<char*>(type.List->Elements(list, count));
        for (std::size_t i = 0; i < count; ++i)
            Read(first + i * type.Element->Size, *type.Element, elements[i]);
    }

    // Of two entries with one key the first counts.
    void ReadMap(void* map, const TypeInfo& type, const JsonValue::Object& entries) const
    {
        type.Map->Clear(map);
        // One key object serves for all entries. Each name is read as a JSON text by the rules for
        // values, so an enum key may arrive as its Text or its Name.
        Value key(*type.Key);
        for (auto& [name, json] : entries)
        {
            Read(key.Data(), *type.Key, JsonValue(name));
            // Null means there is no new slot for this key, and the entry's value is then skipped
            // unread.
            if (void* element = type.Map->Add(map, key.Data()))
                Read(element, *type.Element, json);
        }
    }

    std::string_view _name;
};

}

void Describe(EnumBuilder<JsonErrorCode>& values)
{
    values.Define({VALUE(InvalidJson), VALUE(UnexpectedToken), VALUE(NumberOutOfRange), VALUE(InvalidText)});
}

JsonValue ParseMessage(std::string_view text)
{
    try
    {
        return ParseJson(text);
    }
    catch (const FormatError& error)
    {
        // only the place: the parser's reason quotes what it read last, which may be a token
        const auto& message = error.Message();
        const bool hasPlace = message.starts_with("No JSON in line");
        throw SerializationError(JsonErrorCode::InvalidJson,
                                 hasPlace ? message.substr(0, message.find(':')) + "." : message);
    }
}

// Without a name, Fail leaves the place out, as in "Expected an object."
void ReadValue(void* value, const TypeInfo& type, const JsonValue& json) { MemberReader({}).Read(value, type, json); }

}
