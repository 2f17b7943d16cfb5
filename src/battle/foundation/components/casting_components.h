/*
 * Holds the state of a running cast: the rules copied from the ability's config, the time left,
 * and the ability's id and type. The questions about the kind of cast are answered from the type
 * alone. Since id, time and type are what is serialized, those answers and the elapsed time can
 * also be had from a received component.
 */
#pragma once

#include "battle/foundation/battle_types.h"
#include "config/abilities/ability_type.h"
#include "config/forward.h"

#include <cstdint>
#include <optional>

namespace Mechanic::Battle::Impl::Shared::Component::Casting
{

using Configs::AbilityType;

// The ability that a fighter is casting.
struct CastingComponent
{
    bool IsInterruptedByAttack;
    bool AllowCancellationByAction;
    bool AllowWalking;
    bool AllowRotating;
    bool AllowInstantConsumables;
    bool AllowInterruptByDistance;
    float InterruptDistance;
    bool IsManualAim;
    // seconds
    float TimeLeft;
    bool RequiresTarget;
    bool TracksTarget;
    std::int32_t AbilitySlotNum;
    ResourceId<Configs::AbilityConfig> _abilityId;
    Configs::AbilityType _abilityType;

    // Leaves the fields without values unless the object is value-initialized with braces.
    CastingComponent() = default;
    // with the direction of the joystick, if that aims
    CastingComponent(const Configs::AbilityConfig& ability, Configs::AbilityType abilityType,
                     std::optional<Vector2> joystick, std::int32_t abilitySlotNum);

    ResourceId<Configs::AbilityConfig> AbilityId() const { return _abilityId; }
    Configs::AbilityType AbilityType() const { return _abilityType; }
    bool IsAttack() const { return _abilityType == Configs::AbilityType::Attack; }
    // Silence concerns skills; attacks and consumables go on.
    bool IsInterruptedBySilence() const { return _abilityType == Configs::AbilityType::Skill; }
    bool IsConsumable() const { return _abilityType == Configs::AbilityType::Consumable; }

    // seconds that it has been cast
    float CurrentCastingDuration() const;

    // The flags, InterruptDistance and AbilitySlotNum are not sent, so a receiver must not read
    // them as if they had arrived. The order of the calls is the order in the stream.
    void Serialize(INetworkStream& stream)
    {
        _abilityId.Serialize(stream);
        stream.Process(TimeLeft, CastType::Int, 100);
        stream.ProcessEnum(_abilityType);
    }
};

struct RefreshUltimateCooldownComponent
{};

}

namespace Mechanic::Battle::Impl::Shared::Component::Collider
{

struct InterruptProjectileData
{
    bool InterruptOwnerProjectiles;
    Entity Owner;
};

}
