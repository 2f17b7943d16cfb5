#pragma once

#include "battle/abilities/nodegraph/parameter_bag.h"
#include "battle/foundation/components/animations.h"
#include "battle/foundation/components/vfx_attach_place.h"
#include "config/ab/ab.h"
#include "config/abilities/ability_tag.h"
#include "config/abilities/ability_type.h"
#include "config/battle_rules/casting_spoiler_visual.h"
#include "config/forward.h"
#include "engine/assets/asset.h"
#include "engine/assets/ref.h"

#include <cstdint>
#include <limits>
#include <span>

namespace Lib::Engine
{

class SceneNode;

}

namespace Mechanic::Battle::Impl::Shared::Component::Inventory
{

struct Card;
struct EquippedItems;

}

namespace Mechanic::Battle::Impl::Server::Bots::Execution
{

struct BotAbilityModeData;

}

namespace Mechanic::Battle::Impl::Shared::Configs
{

// Everything that a fighter casts: how, at whom, and the effect that does the work. Times are in seconds.
class AbilityConfig : public Lib::Engine::Asset
{
public:
    // how casting looks
    struct CastingVfxConfig
    {
        Animations::Casting Animation = Animations::Casting::None;
        Lib::Engine::Ref<Lib::Engine::SceneNode> EffectBlueprint;
        Lib::Engine::Ref<VFxForDuration> InterruptedVFx;
        Component::Effect::VfxAttachPlace InterruptedVfxAttachPlace = Component::Effect::VfxAttachPlace::None;

        static void Describe(Lib::Engine::TypeBuilder<CastingVfxConfig>& type);
    };

    bool IsUltimate = false;

    // Each use adds the duration; it may add up to the count's worth.
    std::uint32_t CooldownCount = 1;
    float CooldownRollbackFactor = 1; // seconds that run off in one second

    // they come before those of the graph
    Lib::NodeGraph::ParameterBag Parameters;
    AB<EffectConfig> Effect;
    Configs::CastingSpoilerVisual CastingSpoilerVisual;

    bool TargetsEnemy = true;
    bool RequiresLineOfSight = false; // nothing reads it
    bool InteractiveCasting = false;
    float CastingDuration = 0; // 0: instant
    bool AllowCancellationByAction = false;
    bool AllowInstantConsumables = false; // while casting

    // the cast ends when an enemy fighter whom the caster sees comes so near
    bool AllowInterruptByDistance = false;
    float InterruptDistance = 0;

    CastingVfxConfig CastingVfx;
    Animations::Ability ExecutionAnimation = Animations::Ability::Default;
    float DirectionLockDuration = 0.75f; // the caster keeps its rotation for so long
    bool RevealsCasterInBushes = true;
    bool InterruptsRegeneration = true;

    // for bots: what it is good for, and when it must not be used
    AbilityTag AbilityTags = AbilityTag::None;
    AbilityTag AbilityBlockedTags = AbilityTag::None;

    // its caster may turn to a target behind an obstacle
    bool CanUseAbilityThroughColliders = false;

    // developers may set one for all abilities
    float CooldownDuration() const;
    void SetCooldownDuration(float seconds) { _cooldownDuration = seconds; }

    // Only abilities against enemies have targets: for others the authored values don't count.
    bool RequiresTarget() const { return TargetsEnemy && _requiresTarget; }
    bool TracksTarget() const { return RequiresTarget() && _tracksTarget; }
    bool AllowSelectPosition() const { return TargetsEnemy && _allowSelectPosition; }
    float AutoAimRadius() const { return TargetsEnemy ? _autoAimRadius : Nowhere; }
    // beyond it the caster takes another target, if there is one
    float ForgetOffendedTargetRadius() const { return TargetsEnemy ? _forgetOffendedTargetRadius : Nowhere; }

    // An instant cast hinders nobody and cannot be interrupted.
    bool HasInstantCasting() const;
    bool IsInterruptedByAttack() const { return !HasInstantCasting() && _isInterruptedByAttack; }
    bool AllowWalking() const { return HasInstantCasting() || _allowWalking; }
    bool AllowRotating() const { return HasInstantCasting() || _allowRotating; }

    bool IsAllowedToUseForBot(const Server::Bots::Execution::BotAbilityModeData& mode) const;

    // Attack, maneuver or skill of a fighter with these cards and items.
    AbilityType GetAbilityType(std::span<const Component::Inventory::Card> cards,
                               const Component::Inventory::EquippedItems& equippedItems) const;

    static void Describe(Lib::Engine::TypeBuilder<AbilityConfig>& type);

private:
    static constexpr float Nowhere = -std::numeric_limits<float>::infinity();

    float _cooldownDuration = 4;
    float _autoAimRadius = 0;
    bool _allowSelectPosition = false;
    float _forgetOffendedTargetRadius = 0;
    bool _requiresTarget = false;
    bool _tracksTarget = false;
    bool _isInterruptedByAttack = false;
    bool _allowWalking = false;
    bool _allowRotating = false;
};

}
