#pragma once

#include "battle/foundation/battle_types.h"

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
{};

struct AutoAttack
{
    void Serialize(INetworkStream&) {}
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
    void Serialize(INetworkStream&) {}
};

struct SecondaryAutoAim
{
    void Serialize(INetworkStream&) {}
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
