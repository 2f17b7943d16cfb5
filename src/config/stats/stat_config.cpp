/*
 * Formats stat values and their modifiers as text for screens, and describes the stat config with
 * its enums. Whether a number appears as an amount or as a percentage follows from the stat's
 * dimensionality and, for modifiers, also from the operation.
 */
#include "config/stats/stat_config.h"

#include "config/ab/ab_config.h"
#include "core/logging/debug_logger.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Format;
using Lib::Engine::Logging::DebugLogger;

namespace
{

std::string AmountText(float value) { return Format("{0:0.###}", value); }
// Values are shares of one: 0.125 gives "12.5%", with at most one decimal.
std::string PercentText(float value) { return Format("{0:0.#}%", value * 100); }

}

std::string StatConfig::ToDisplayString(float value) const
{
    return Dimensionality == StatDimensionality::Absolute ? AmountText(value) : PercentText(value);
}

std::string StatConfig::ModifierToDisplayString(float value, ModifierOperation operation) const
{
    // For an absolute stat, a flat change of 20 reads "20", while a factor of 0.2 reads "20%".
    if (Dimensionality == StatDimensionality::Absolute)
        return operation == ModifierOperation::Absolute ? AmountText(value) : PercentText(value);

    // The error is only logged; the caller still gets the value as a percentage, just as for an
    // absolute change.
    if (operation == ModifierOperation::Factor)
        DebugLogger::LogError("Relative modifiers are not supported for non-absolute stats!");
    return PercentText(value);
}

void Describe(Lib::Engine::EnumBuilder<StatDimensionality>& values)
{
    values.Define({VALUE(Absolute), VALUE(Percent)});
}

void Describe(Lib::Engine::EnumBuilder<StatConfig::ModifierOperation>& values)
{
    values.Define({VALUE(Absolute), VALUE(Factor)});
}

void StatConfig::Describe(Lib::Engine::TypeBuilder<StatConfig>& type)
{
    type.Define<Lib::Engine::Asset, IABConfig>({
        FIELD(Stat),
        FIELD(NameKey),
        FIELD(IconName),
        FIELD(IconSprite),
        FIELD(ShouldBeShown),
        FIELD(Dimensionality),
    });
}

}
