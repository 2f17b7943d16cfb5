/*
 * Looks members of enumerations up in their descriptions, from number to text and back, while the
 * header's templates do the casting and decide what a failed lookup means.
 */
#include "core/basis/string_enum.h"

#include "engine/base/error.h"

namespace Lib::Basis
{

using namespace Engine;

std::optional<std::string> StringEnum::GetStringValue(const EnumInfo& type, std::int64_t number)
{
    auto* member = type.Find(number);
    return member && member->Text ? std::optional<std::string>(member->Text) : std::nullopt;
}

std::optional<std::int64_t> StringEnum::Parse(const TypeInfo& type, std::string_view text)
{
    if (!type.Enum)
        throw ArgumentError("Supplied type must be an Enum.  Type was " +
                            (type.Class ? type.Class->FullName : std::string("another one")));
    // Case counts, and the first of several members with the same text wins.
    for (auto& member : type.Enum->Values)
        if (member.Text && member.Text == text)
            return member.Number;
    return {};
}

void StringEnum::ThrowNoMember(const EnumInfo& type, std::string_view text)
{
    throw FormatError("No member of " + type.Name + " has the text \"" + std::string(text) + "\"");
}

std::string_view StringEnum::JsonText(const JsonValue& json, bool canBeNull)
{
    if (auto* text = json.AsText())
        return *text;
    // Null becomes the same empty view as an empty text, so ReadJson gives no value for both.
    if (json.IsNull() && canBeNull)
        return {};
    throw Error("Unexpected token type");
}

}
