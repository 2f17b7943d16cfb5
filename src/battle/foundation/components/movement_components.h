#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Impl::Shared::Component::Movement
{

struct ActionPermissions
{
    void Serialize(INetworkStream&) {}
};

struct ActualVelocity
{
    void Serialize(INetworkStream&) {}
};

struct DesiredVelocity
{
    void Serialize(INetworkStream&) {}
};

struct ExternalVelocity
{
    void Serialize(INetworkStream&) {}
};

struct DesiredLookDirection
{};

struct LookDirection
{};

struct ManualCastingDirection
{};

}
