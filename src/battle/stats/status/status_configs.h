/*
 * Ties each kind of status that content can give to the component that fighters carry for it.
 * CreateStatusHolder is the common path: it asks the concrete config for a status value, lets that
 * value read the effect if it wants to, has the base class build the holder and writes the value
 * in. Concrete configs differ in their settings, in whether they count as negative and in what
 * they do with power. Stat changes get these answers from StatChange, so that one template serves
 * every stat listed.
 */
#pragma once

#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/factory/create_status.h"
#include "battle/stats/damage_settings.h"
#include "battle/stats/status/status_config.h"
#include "config/stats/stat_config.h"
#include "engine/ecs/entity_manager.h"

// The statuses that content can give. Names of classes are those in files.
namespace Mechanic::Battle::Impl::Shared::Configs
{

namespace Status = Component::Motion::Status;

// Puts its status into holders.
template <class TStatus>
class StatusConfigOf : public StatusConfig
{
public:
    // Has to work without a target or an effect, as it runs before the holder exists. What depends
    // on the effect belongs in the status's Init.
    virtual TStatus CreateStatus(std::optional<float> power) const = 0;

    Entity CreateStatusHolder(ECS::EntityManager& entities, Entity effect, Entity target, std::optional<float> power,
                              float duration) const final
    {
        auto status = CreateStatus(power);
        // Decided at compile time: a status type with an Init member gets the effect's data, the
        // others skip this block.
        if constexpr (requires { &TStatus::Init; })
        {
            // The effect may be Entity::Null or lack the component. Init then gets a default
            // EffectComponent, so it must cope with empty data.
            auto* component = entities.Find<Component::Effect::EffectComponent>(effect);
            status.Init(effect, component ? *component : Component::Effect::EffectComponent{});
        }

        auto holder = CreateEmptyHolder(entities, GetStatusHolderArchetype<TStatus>(), effect, target, duration);
        // Null comes back for a target without an identity, and there is nothing to write to. The
        // answer of IsNegative is stored beside the status, so systems can read it from the holder
        // without knowing the config.
        if (holder != Entity::Null)
            entities.Set(holder, Status::StatusHolder<TStatus>{status, IsNegative()});
        return holder;
    }
};

class DamageStatusConfig final : public StatusConfigOf<Status::DamageStatus>
{
public:
    Configs::DamageSettings DamageSettings;

    // Doesn't look at the amount, so even damage of 0 is stopped by immunity to statuses.
    bool IsNegative() const override { return true; }

    // Power replaces a share of the maximum, but of an amount only how much the caster's attack counts.
    Status::DamageStatus CreateStatus(std::optional<float> power) const override;

    static void Describe(Lib::Engine::TypeBuilder<DamageStatusConfig>& type);
};

// Unlike damage, power replaces the amount whatever the type of change is.
class HealStatusConfig final : public StatusConfigOf<Status::HealStatus>
{
public:
    Configs::HealSettings HealSettings;

    bool IsNegative() const override { return false; }
    Status::HealStatus CreateStatus(std::optional<float> power) const override;

    static void Describe(Lib::Engine::TypeBuilder<HealStatusConfig>& type);
};

class CustomShaderStatusConfig final : public StatusConfigOf<Status::CustomShaderStatus>
{
public:
    // CustomShaderStatus::Shader comes here through the config's id.
    Lib::Engine::Ref<Lib::Engine::Shader> Shader() const { return _shader; }

    bool IsNegative() const override { return false; }
    // Power is ignored, as the status holds nothing but the id of this config.
    Status::CustomShaderStatus CreateStatus(std::optional<float> power) const override;

    static void Describe(Lib::Engine::TypeBuilder<CustomShaderStatusConfig>& type);

private:
    Lib::Engine::Ref<Lib::Engine::Shader> _shader;
};

// A status that needs no settings.
template <class TStatus, bool IsHarmful>
class PlainStatusConfig : public StatusConfigOf<TStatus>
{
public:
    // The template argument is the whole answer, so each class below states in its base whether it
    // harms.
    bool IsNegative() const override { return IsHarmful; }
    // An empty value is enough: what matters is that the carrier has the component. Power is
    // ignored.
    TStatus CreateStatus(std::optional<float>) const override { return {}; }

    // T is the concrete config, so one definition can describe each class derived from this
    // template.
    template <class T>
    static void Describe(Lib::Engine::TypeBuilder<T>& type);
};

// True makes it negative: immunity keeps it off, and putting it on a target counts as an attack by
// the effect's caster.
class StunStatusConfig final : public PlainStatusConfig<Status::StunStatus, true>
{};
class SilenceStatusConfig final : public PlainStatusConfig<Status::SilenceStatus, true>
{};
class InvisibilityStatusConfig final : public PlainStatusConfig<Status::InvisibilityStatus, false>
{};
class InvisibleInBushesStatusConfig final : public PlainStatusConfig<Status::InvisibleInBushesStatus, false>
{};
// The feedback system tells this status and invisibility from the others by their types, and marks
// their events.
class DodgeStatusConfig final : public PlainStatusConfig<Status::DodgeStatus, false>
{};
class ImmuneToSpecialDamageConfig final : public PlainStatusConfig<Status::ImmuneToSpecialDamageStatus, false>
{};
// Must not be harmful: negative holders are ended by immunity to statuses, and this one would be
// open to that too.
class ImmuneToStatusesStatusConfig final : public PlainStatusConfig<Status::ImmuneToStatusesStatus, false>
{};
class ImmuneToWeaponDamageConfig final : public PlainStatusConfig<Status::ImmuneToWeaponDamageStatus, false>
{};

// How a status changes a stat: by an amount or by a share.
struct StatChange
{
    // Selects which of the two numbers below is used. The defaults add an amount of 0, which
    // changes nothing and isn't negative.
    StatConfig::ModifierOperation Operation = StatConfig::ModifierOperation::Absolute;
    float Factor = 0;
    float Absolute = 0;

    // The power of a single use doesn't count here.
    bool IsNegative() const;
    // Fills the amount or the factor, never both.
    Status::StatModifierStatus CreateStatus(std::optional<float> power) const;
};

template <class TStat>
class ModifierStatusConfig : public StatusConfigOf<Status::ModifierStatus<TStat>>, public StatChange
{
public:
    // Both bases have an IsNegative, and the one in StatChange isn't virtual. This override joins
    // them; without it the class would stay abstract.
    bool IsNegative() const override { return StatChange::IsNegative(); }
    Status::ModifierStatus<TStat> CreateStatus(std::optional<float> power) const override
    {
        // AUpdateStatsSystem reads the carried component as a plain StatModifierStatus, so that
        // part must lie at its start.
        return {StatChange::CreateStatus(power)};
    }

    template <class T>
    static void Describe(Lib::Engine::TypeBuilder<T>& type);
};

// Each stat has a status type of its own. A change of attack and one of speed can therefore work
// on a fighter together, while two changes of attack compete and one wins.
class AttackStatusConfig final : public ModifierStatusConfig<Component::Stats::Attack>
{};
class AttackWeaponStatusConfig final : public ModifierStatusConfig<Component::Stats::AttackWeapon>
{};
class CriticalAmountStatusConfig final : public ModifierStatusConfig<Component::Stats::CriticalAmount>
{};
class CriticalChanceStatusConfig final : public ModifierStatusConfig<Component::Stats::CriticalChance>
{};
class DefenceStatusConfig final : public ModifierStatusConfig<Component::Stats::Defence>
{};
class DefenceSkillsStatusConfig final : public ModifierStatusConfig<Component::Stats::DefenceSkills>
{};
class DefenceWeaponStatusConfig final : public ModifierStatusConfig<Component::Stats::DefenceWeapon>
{};
class HealthMaxStatusConfig final : public ModifierStatusConfig<Component::Stats::HealthMax>
{};
class LeechStatusConfig final : public ModifierStatusConfig<Component::Stats::Leech>
{};
class MasteryStatusConfig final : public ModifierStatusConfig<Component::Stats::Mastery>
{};
class ResistanceStatusConfig final : public ModifierStatusConfig<Component::Stats::Resistance>
{};
class SoakStatusConfig final : public ModifierStatusConfig<Component::Stats::Soak>
{};
class SpeedMaxStatusConfig final : public ModifierStatusConfig<Component::Stats::SpeedMax>
{};
class VulnerabilityStatusConfig final : public ModifierStatusConfig<Component::Stats::Vulnerability>
{};

}
