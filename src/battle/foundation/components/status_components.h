#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/components/animations.h"
#include "battle/foundation/components/effect_components.h"
#include "config/forward.h"
#include "engine/assets/ref.h"
#include "engine/ecs/system_environment.h"

#include <cstdint>

namespace Lib::Engine
{

class Shader;

}

// A status first lives in an entity of its own, its holder. While the holder is active, the fighter it aims
// at carries the status.
namespace Mechanic::Battle::Impl::Shared::Component::Motion::Status
{

// A status that must know the effect that applies it has `Init`. One that acts over time has `Update`, which is
// called for each portion; `period` is its length in seconds. all_statuses.h lists the types.
template <class TStatus>
struct StatusHolder
{
    TStatus Status;
    // immunity and dodging help against it
    bool IsNegative;
};

// Changes one stat: by an amount, and by a share of it.
struct StatModifierStatus
{
    float Absolute;
    float Factor;
};

template <class TStat>
struct ModifierStatus : StatModifierStatus
{};

// How an amount of health is meant.
enum class ValueChangeType : std::int32_t
{
    Absolute = 0,
    // of the maximum
    Fraction = 1,
};
void Describe(Lib::Engine::EnumBuilder<ValueChangeType>& values);

// Binds the fighter to the ability that it uses.
struct ConcentrationStatus
{
    bool IsInterruptedByAttack;
    bool IsInterruptedByMove;
    bool AllowCancellationByAction;
    bool AllowWalking;
    bool AllowRotating;
    bool AllowInstantConsumables;
    bool AllowInterruptByDistance;
    float InterruptDistance;
    Animations::Concentration Animation;
    Entity Effect;

    void Init(Entity effect, const Component::Effect::EffectComponent&) { Effect = effect; }
    void Serialize(INetworkStream& stream) { stream.ProcessEnum(Animation); }
};

struct CustomShaderStatus
{
    ResourceId<Configs::CustomShaderStatusConfig> Config;

    Lib::Engine::Ref<Lib::Engine::Shader> Shader() const;

    void Serialize(INetworkStream& stream) { Config.Serialize(stream); }
};

struct DamageStatus
{
    float DamagePerSec;
    bool ApplyDefense;
    bool ApplySoak;
    bool CritChance;
    bool UsesWeapon;
    Status::ValueChangeType ValueChangeType;
    // of the caster's attack
    float StatMultiplier;
    // per second, fixed by the first portion
    std::int16_t ActualAmount;
    bool AmountInitialized;
    Entity Effect;
    Component::Effect::EffectComponent _effectComponent;
    Entity _caster;

    void Init(Entity effect, const Component::Effect::EffectComponent& component);
    void Update(ECS::ISystemEnvironment& env, Entity victim, float period);
    void EmitDamage(ECS::ISystemEnvironment& env, Entity victim, std::int16_t value, bool isCrit);
};

struct DodgeStatus
{};

struct HealStatus
{
    float HealPerSec;
    Status::ValueChangeType ValueChangeType;
    Entity Effect;
    // per second, fixed by the first portion
    std::int32_t ActualAmount;
    bool AmountInitialized;

    void Update(ECS::ISystemEnvironment& env, Entity victim, float period);
    // an unknown ValueChangeType is an OutOfRangeError
    void ActualizeByAmountType(std::int32_t maxValue);
    static void EmitHeal(ECS::ISystemEnvironment& env, Entity victim, std::int32_t value, std::int32_t maxValue);
};

struct ImmuneToSpecialDamageStatus
{
    Entity Effect;

    void Init(Entity effect, const Component::Effect::EffectComponent&) { Effect = effect; }
};

struct ImmuneToStatusesStatus
{
    Entity Effect;

    void Init(Entity effect, const Component::Effect::EffectComponent&) { Effect = effect; }
};

struct ImmuneToWeaponDamageStatus
{
    Entity Effect;

    void Init(Entity effect, const Component::Effect::EffectComponent&) { Effect = effect; }
};

struct InvisibilityStatus
{
    void Serialize(INetworkStream&) {}
};

struct InvisibleInBushesStatus
{};

struct ReturnDamageStatus
{
    // the share of received damage that the attacker gets back
    float FeedbackFactor;
};

struct SilenceStatus
{
    void Serialize(INetworkStream&) {}
};

struct StunStatus
{};

// By which clients show the status: on its holder, and on the entity made for them.
struct StatusFeedbackComponent
{
    ResourceId<Configs::StatusConfig> Value;

    void Serialize(INetworkStream& stream) { Value.Serialize(stream); }
};

struct StatusTarget
{
    std::uint32_t Identity;

    void Serialize(INetworkStream& stream) { stream.Process(Identity); }
};

}
