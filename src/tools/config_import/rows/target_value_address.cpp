/*
 * Splits a dotted address into typed steps, each judged by its own text alone.
 */
#include "tools/config_import/rows/target_value_address.h"

#include "engine/base/text.h"
#include "engine/describe/type_builder.h"

namespace App::ConfigImport
{

static AddressPart PartOf(std::string_view text)
{
    using enum AddressPart::Kind;
    constexpr std::string_view parameter = "(parameter)";

    // Tested before the brackets, so "[2](parameter)" would be a ParameterAddress named "[2]".
    if (text.ends_with(parameter))
        return {ParameterAddress, std::string(text.substr(0, text.size() - parameter.size()))};
    if (!text.starts_with('[') || !text.ends_with(']'))
        return {FieldAddress, std::string(text)};

    const std::string index(text.substr(1, text.size() - 2));
    return {index.empty()                          ? IndexAddress
            : Lib::Engine::TryParseInt<int>(index) ? FixedIndexAddress
                                                   : NamedIndexAddress,
            index};
}

std::vector<AddressPart> TargetValueAddress::Parts() const
{
    // "Levels.[].Factor" gives FieldAddress "Levels", IndexAddress "" and FieldAddress "Factor".
    // An empty address has no steps at all, not one with an empty name.
    std::vector<AddressPart> parts;
    if (!IsEmpty())
        std::ranges::transform(Lib::Engine::Split(Text, '.'), std::back_inserter(parts), &PartOf);
    return parts;
}

void TargetValueAddress::Describe(Lib::Engine::TypeBuilder<TargetValueAddress>& type)
{
    type.Define({FIELD(Text, .IsWhole = true)});
}

}
