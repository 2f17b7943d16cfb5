/*
 * Holds what a fighter aims at and attacks with, chosen by hand or automatically. Types with a
 * Serialize are replicated, and those with a target send only its identity, while the Entity
 * beside it is left out. The others, such as the request, the pause tags and the offended targets,
 * are not replicated.
 */
#pragma once

#include "battle/foundation/battle_types.h"
#include "config/abilities/ability_type.h"
#include "config/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::Aiming
{

// the farthest of all abilities that the fighter carries
struct AbilityAimingRadius
{
    float AimingRadius;
    float ForgetOffendedTargetRadius;
};

// Whom automatic aiming would take, for the attack and for the skills.
struct AutoAimPrimaryCandidateHolder
{
    Entity Target;
    std::uint32_t TargetIdentity;

    // Target is not part of the data, so a peer cannot rely on it after reading.
    void Serialize(INetworkStream& stream) { stream.Process(TargetIdentity); }
};

struct AutoAimSecondaryCandidateHolder
{
    Entity Target;
    std::uint32_t TargetIdentity;

    void Serialize(INetworkStream& stream) { stream.Process(TargetIdentity); }
};

struct AutoAimRequest
{
    bool OnlyOffendedTargetsOrPlayers;
    Configs::AbilityType AbilityType;
};

struct AutoAttack
{
    ResourceId<Configs::AbilityConfig> AbilityId;

    void Serialize(INetworkStream& stream) { AbilityId.Serialize(stream); }
};

struct AutoAttackPauseByRadiusTag
{};

struct AutoAttackPauseTag
{};

struct ManualAim
{
    Entity Value;
};

struct ManualAttack
{
    Configs::AbilityType AbilityType;
    ResourceId<Configs::AbilityConfig> _abilityId;

    // Has to be declared, because the constructor below would otherwise suppress it and
    // ManualAttack could not be created without arguments.
    ManualAttack() = default;
    ManualAttack(ResourceId<Configs::AbilityConfig> abilityId, Configs::AbilityType abilityType)
        : AbilityType(abilityType),
          _abilityId(abilityId)
    {}

    ResourceId<Configs::AbilityConfig> AbilityId() const { return _abilityId; }

    void Serialize(INetworkStream& stream)
    {
        // The order is part of the format: id, then type. Peers have to agree on it.
        _abilityId.Serialize(stream);
        stream.ProcessEnum(AbilityType);
    }
};

struct PrimaryAutoAim
{
    Entity Value;
    std::uint32_t TargetIdentity;
    Configs::AbilityType AbilityType;

    // Leaves out AbilityType as well as Value.
    void Serialize(INetworkStream& stream) { stream.Process(TargetIdentity); }
};

struct SecondaryAutoAim
{
    Entity Value;
    std::uint32_t TargetIdentity;

    void Serialize(INetworkStream& stream) { stream.Process(TargetIdentity); }
};

struct TagManualDirection
{};

struct TagManualTarget
{};

// The fighter looks that way, for so many seconds.
struct VisualDirectionLock
{
    Vector2 Direction;
    float Timer;

    void Serialize(INetworkStream& stream)
    {
        // Timer, x and y go in this order. The coordinates are cast to shorts, so a peer gets them
        // less exactly than they are kept here.
        stream.Process(Timer);
        stream.Process(Direction.x, CastType::Short, 100);
        stream.Process(Direction.y, CastType::Short, 100);
    }
};

}

namespace Mechanic::Battle::Impl::Shared::Component::OffendedTargets
{

struct LastManuallyAttackedTarget
{
    Entity Target;
};

// One element of a list. The Buffer of these is registered as a template instance and never
// replicated.
struct OffendedTarget
{
    static constexpr int InnerCapacity = 8;

    Entity Target;
};

}
