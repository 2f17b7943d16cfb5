#pragma once

#include "battle/foundation/battle_types.h"
#include "config/abilities/ability_type.h"
#include "config/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::Aiming
{

struct AbilityAimingRadius
{};

struct AutoAimPrimaryCandidateHolder
{
    void Serialize(INetworkStream&) {}
};

struct AutoAimSecondaryCandidateHolder
{
    void Serialize(INetworkStream&) {}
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
{};

struct ManualAttack
{
    void Serialize(INetworkStream&) {}
};

struct PrimaryAutoAim
{
    Entity Value;
    std::uint32_t TargetIdentity;
    Configs::AbilityType AbilityType;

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

struct VisualDirectionLock
{
    void Serialize(INetworkStream&) {}
};

}

namespace Mechanic::Battle::Impl::Shared::Component::OffendedTargets
{

struct LastManuallyAttackedTarget
{};

struct OffendedTarget
{
    static constexpr int InnerCapacity = 8;
};

}
