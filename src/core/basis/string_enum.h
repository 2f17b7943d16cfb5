#pragma once

#include "engine/assets/json.h"
#include "engine/base/format.h"
#include "engine/base/random.h"
#include "engine/describe/type_table.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace Lib::Basis
{

template <class E>
concept Enumeration = std::is_enum_v<E>;

// the description of an enumeration, which must be in a type table
template <Enumeration E>
const Engine::EnumInfo& EnumOf()
{
    if (!Engine::TypeData<E>.Enum)
        Engine::ThrowNotDescribed(typeid(E));
    return *Engine::TypeData<E>.Enum;
}

// Members of enumerations and the texts that their descriptions give them: VALUE(Hard, "hard"). A member that was
// described without a text has none here, not its name.
struct StringEnum
{
    static std::optional<std::string> GetStringValue(const Engine::EnumInfo& type, std::int64_t number);

    // The member that has exactly this text. A type that is no enumeration is an ArgumentError.
    static std::optional<std::int64_t> Parse(const Engine::TypeInfo& type, std::string_view text);
    static bool IsStringDefined(const Engine::TypeInfo& type, std::string_view text)
    {
        return Parse(type, text).has_value();
    }

    template <Enumeration E>
    static std::optional<std::string> GetStringValue(E value)
    {
        return GetStringValue(EnumOf<E>(), static_cast<std::int64_t>(value));
    }

    // A text that no member has is a FormatError.
    template <Enumeration E>
    static E Parse(std::string_view text)
    {
        if (auto number = Parse(*EnumOf<E>().Type, text))
            return static_cast<E>(*number);
        ThrowNoMember(EnumOf<E>(), text);
    }

    // null for no value, and for a member without text
    template <Enumeration E>
    static Engine::JsonValue WriteJson(std::optional<E> value)
    {
        auto text = value ? GetStringValue(*value) : std::nullopt;
        return text ? Engine::JsonValue(*text) : Engine::JsonValue();
    }

    // No value for an empty text, and for null where the target `canBeNull`. Anything but a text is else an Error.
    template <Enumeration E>
    static std::optional<E> ReadJson(const Engine::JsonValue& json, bool canBeNull)
    {
        auto text = JsonText(json, canBeNull);
        return text.empty() ? std::nullopt : std::optional(Parse<E>(text));
    }

private:
    [[noreturn]] static void ThrowNoMember(const Engine::EnumInfo& type, std::string_view text);
    static std::string_view JsonText(const Engine::JsonValue& json, bool canBeNull);
};

// the member's text, else its name, else its number
template <Enumeration E>
std::string ToValueString(E value)
{
    return StringEnum::GetStringValue(value).value_or(Engine::Format("{0}", value));
}

// any described member
template <Enumeration E>
E RandomValue()
{
    const auto& values = EnumOf<E>().Values;
    return static_cast<E>(values[Engine::Random::Int(0, static_cast<std::int32_t>(values.size()))].Number);
}

}
