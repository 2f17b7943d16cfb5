// The ways in which cells become values.

#include "battle/abilities/nodegraph/parameter_bag.h"
#include "battle/abilities/nodegraph/type_extension.h"
#include "config/stats/stats_modifier.h"
#include "engine/describe/type_builder.h"
#include "engine/describe/type_table.h"
#include "tools/config_import/rows/transfer.h"

namespace App::ConfigImport
{

using namespace Lib::Engine;
using Lib::NodeGraph::ParameterBag;
using Mechanic::Battle::Impl::Shared::Configs::AbsoluteAndFactorModifier;
using Mechanic::Battle::Impl::Shared::Configs::AbsoluteModifier;
using Mechanic::Battle::Impl::Shared::Configs::StatsModifier;

static const ImportedValue& UseCell(const ImportContext& context, const std::string& name)
{
    auto* cell = context.SourceValues.Use(name);
    return cell ? *cell : throw ImportError("No source value for " + name);
}

static std::optional<float> ToNullableFloat(const ImportedValue& cell)
{
    return cell.Text.empty() ? std::nullopt : std::optional(cell.ToFloat());
}

// the class of configs that a member names; none for other members
static const ClassInfo* ConfigClassOf(const TypeInfo& type)
{
    auto* named = type.Kind == TypeKind::Reference ? type.Element->Class : nullptr;
    return named && IsImportable(*named) ? named : nullptr;
}

// Only an empty cell clears a reference: a slip of the pen must not.
static Value ConvertToConfig(const ImportedValue& cell, const ClassInfo& type, const ImportRun& run)
{
    const UniqueNameConfigId id{type, cell.Text};
    auto* config = id.GetExistingAsset(run);
    if (!config && !cell.Text.empty())
        cell.Refuse("the name of a " + type.Name, Format("Config {0} not found", id.Render()));
    return Value::Of(config);
}

static Value ConvertToType(const ImportedValue& cell, const TypeInfo& type, const ImportRun& run)
{
    if (&type == TypePointer<std::int32_t>)
        return Value::Of(cell.ToInt(true));
    if (&type == TypePointer<float>)
        return Value::Of(cell.ToFloat(true));
    if (&type == TypePointer<std::int16_t>)
        return Value::Of(cell.ToShort());
    if (&type == TypePointer<std::string>)
        return Value::Of(cell.Text);
    if (&type == TypePointer<std::optional<float>>)
        return Value::Of(ToNullableFloat(cell));
    if (&type == TypePointer<bool>)
        return Value::Of(cell.ToBool());
    if (auto* config = ConfigClassOf(type))
        return ConvertToConfig(cell, *config, run);
    throw ImportError(Format("Unknown type: {0}", Lib::NodeGraph::PrettyName(type)));
}

// Reads one cell.
struct ASimpleExtractor : AExtractor
{
    std::string _valueName;

    virtual Value ConvertValue(const ImportedValue& cell, const ImportRun& run, AssignmentPathway& target) const = 0;

    Value ExtractValue(const ImportContext& context, AssignmentPathway& target) const final
    {
        return ConvertValue(UseCell(context, _valueName), context.Run, target);
    }

    std::string RenderExports() const final { return _valueName.empty() ? "???" : _valueName; }

    static void Describe(TypeBuilder<ASimpleExtractor>& type) { type.Define<AExtractor>({FIELD(_valueName)}); }
};

// Its type is its own, whatever the target's is.
template <class TSelf, class T>
struct APlainExtractor : ASimpleExtractor
{
    Value ConvertValue(const ImportedValue& cell, const ImportRun& run, AssignmentPathway&) const override
    {
        if constexpr (std::is_same_v<T, std::uint16_t>)
            return Value::Of(std::uint16_t(cell.ToInt(true))); // its low bits
        else
            return ConvertToType(cell, *TypePointer<T>, run);
    }

    static void Describe(TypeBuilder<TSelf>& type) { type.template Define<ASimpleExtractor>({}); }
};

// clang-format off
struct BoolExtractor final : APlainExtractor<BoolExtractor, bool> {};
struct FloatExtractor final : APlainExtractor<FloatExtractor, float> {};
struct IntExtractor final : APlainExtractor<IntExtractor, std::int32_t> {};
struct NullableFloatExtractor final : APlainExtractor<NullableFloatExtractor, std::optional<float>> {};
struct ShortExtractor final : APlainExtractor<ShortExtractor, std::int16_t> {};
struct StringExtractor final : APlainExtractor<StringExtractor, std::string> {};
struct UshortExtractor final : APlainExtractor<UshortExtractor, std::uint16_t> {};
// clang-format on

// by the type of the member that it is for
struct AutoExtractor : ASimpleExtractor
{
    virtual bool ValidateType(const TypeInfo&) const { return true; }

    Value ConvertValue(const ImportedValue& cell, const ImportRun& run, AssignmentPathway& target) const final
    {
        if (target.Endpoint().What == AddressPart::Kind::ParameterAddress)
            throw ImportError("AutoExtractor can't autodetect the type of " + _valueName);
        if (target.Endpoint().What != AddressPart::Kind::FieldAddress)
            throw ImportError("ExportContainerData for IndexAddress will be implemented as necessary");

        auto& type = *target.Export().Type;
        if (!ValidateType(type))
            throw ImportError("Unsupported type for " + _valueName);
        return ConvertToType(cell, type, run);
    }

    static void Describe(TypeBuilder<AutoExtractor>& type) { type.Define<ASimpleExtractor>({}); }
};

struct ConfigExtractor final : AutoExtractor
{
    const ClassInfo* _requireConfigType = nullptr;

    bool ValidateType(const TypeInfo& type) const override
    {
        auto* config = ConfigClassOf(type);
        return config && (!_requireConfigType || config->Is(*_requireConfigType));
    }

    static void Describe(TypeBuilder<ConfigExtractor>& type)
    {
        type.Define<AutoExtractor>({FIELD(_requireConfigType)});
    }
};

struct ExistingParameterExtractor final : ASimpleExtractor
{
    Value ConvertValue(const ImportedValue& cell, const ImportRun& run, AssignmentPathway& target) const override
    {
        auto parameter = target.Endpoint().What == AddressPart::Kind::ParameterAddress ? target.Export() : Place();
        if (!parameter.Data)
            throw ImportError("Parameter " + target.Endpoint().Name + " has to exist to import it");
        return ConvertToType(cell, *parameter.Type, run);
    }

    static void Describe(TypeBuilder<ExistingParameterExtractor>& type) { type.Define<ASimpleExtractor>({}); }
};

// So that a failure in mid-work leaves the config alone.
template <class T>
static Value CopyOfTarget(AssignmentPathway& target)
{
    auto place = target.Export();
    Value copy(*TypePointer<T>);
    if (place.Type != copy.Type())
        throw ImportError("Target is not a " + TypeOf<T>().Name);
    CopyValue(copy.Data(), place.Data, *place.Type);
    return copy;
}

// Cells go to the parameters of their names.
struct ParameterBagExtractor final : AExtractor
{
    bool UseAllCustomParams = true;
    std::vector<std::string> UseNamedParams;
    bool ClearUnsourcedParameters = false;
    bool IgnoreMissingParameters = false;

    Value ExtractValue(const ImportContext& context, AssignmentPathway& target) const override
    {
        auto names = UseNamedParams;
        for (auto& entry : context.SourceValues.Entries)
            if (UseAllCustomParams && entry.CustomParamIndex)
                names.push_back(entry.Key);

        // all of them first: after a failure the row's report must not call the others unused
        std::vector<const ImportedValue*> cells;
        for (auto& name : names)
            cells.push_back(&UseCell(context, name));

        auto result = CopyOfTarget<ParameterBag>(target);
        for (auto cell = cells.begin(); auto& name : names)
        {
            auto& value = **cell++;
            if (auto parameter = FindParameter({result.Data(), result.Type()}, name); parameter.Data)
                Assign(parameter, ConvertToType(value, *parameter.Type, context.Run));
            else if (!IgnoreMissingParameters)
                throw ImportError("Parameter " + name + " has to exist to import it");
        }

        auto& bag = *static_cast<ParameterBag*>(result.Data());
        for (auto& name : bag.GetNames())
            if (ClearUnsourcedParameters && std::ranges::count(names, name) == 0)
                bag.TryRemoveParameter(name);
        return result;
    }

    std::string RenderExports() const override
    {
        std::string names = UseAllCustomParams ? "all custom params" : "";
        for (auto& name : UseNamedParams)
            names += (names.empty() ? "" : ", ") + name;
        return names.empty() ? "???" : names;
    }

    static void Describe(TypeBuilder<ParameterBagExtractor>& type)
    {
        type.Define<AExtractor>({
            FIELD(UseAllCustomParams),
            FIELD(UseNamedParams),
            FIELD(ClearUnsourcedParameters),
            FIELD(IgnoreMissingParameters),
        });
    }
};

// Nine columns with fixed names.
struct StatsModifierExtractor final : AExtractor
{
    // what a number means for a stat that can be changed in both ways
    enum class StatModifierAssumption : std::int32_t
    {
        AssumePercentValues = 0,
        AssumeAbsoluteValues = 10,
        Guess = 30,
    };

    bool _rewriteModifiers = true;
    StatModifierAssumption _assumption{};

    Value ExtractValue(const ImportContext& context, AssignmentPathway& target) const override
    {
        auto result = CopyOfTarget<StatsModifier>(target);
        auto& stats = *static_cast<StatsModifier*>(result.Data());
        if (_rewriteModifiers)
            stats = {};

        auto read = [&](const char* keyword, auto& modifier) {
            if (auto* cell = context.SourceValues.Use(keyword))
                Set(modifier, cell->ToFloat());
            else
                context.Log.MissedSourceKeys.push_back(keyword);
        };
        read("hp", stats.HealthMaxModifier);
        read("power", stats.AttackModifier);
        read("weapon_bonus", stats.AttackWeaponModifier);
        read("soak", stats.SoakModifier);
        read("speed", stats.SpeedModifier);
        read("crit_chance", stats.CriticalChanceModifier);
        read("crit_mult", stats.CriticalAmountModifier);
        read("resistance", stats.ResistanceModifier);
        read("leech", stats.LeechModifier);
        return result;
    }

    std::string RenderExports() const override { return "stat headers"; }

    static void Describe(TypeBuilder<StatsModifierExtractor>& type)
    {
        type.Define<AExtractor>({FIELD(_rewriteModifiers), FIELD(_assumption)});
    }

private:
    static void Set(AbsoluteModifier& modifier, float number) { modifier.Absolute = number; }

    void Set(AbsoluteAndFactorModifier& modifier, float number) const
    {
        using enum StatModifierAssumption;
        if (_assumption == Guess)
            throw ImportError("Unimplemented yet: guessing if a modifier is absolute or percent");
        if (_assumption != AssumePercentValues && _assumption != AssumeAbsoluteValues)
            throw ImportError("Unhandled stat modifier assumption");

        modifier = {};
        (_assumption == AssumePercentValues ? modifier.Factor : modifier.Absolute) = number;
    }
};

void Describe(EnumBuilder<StatsModifierExtractor::StatModifierAssumption>& values)
{
    values.Define({VALUE(AssumePercentValues), VALUE(AssumeAbsoluteValues), VALUE(Guess)});
}

void RegisterExtractors(TypeTable& types)
{
    types.Add<AExtractor>();
    types.Add<ASimpleExtractor>();
    types.Add<BoolExtractor>();
    types.Add<FloatExtractor>();
    types.Add<IntExtractor>();
    types.Add<NullableFloatExtractor>();
    types.Add<ShortExtractor>();
    types.Add<StringExtractor>();
    types.Add<UshortExtractor>();
    types.Add<AutoExtractor>();
    types.Add<ConfigExtractor>();
    types.Add<ExistingParameterExtractor>();
    types.Add<ParameterBagExtractor>();
    types.Add<StatsModifierExtractor::StatModifierAssumption>(); // described only behind its class
    types.Add<StatsModifierExtractor>();
}

}
