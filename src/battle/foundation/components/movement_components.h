#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Impl::Shared::Component::Movement
{

// Made anew each tick: all allowed, then restricted.
struct ActionPermissions
{
    bool AllowManualRotate;
    bool AllowWalk;
    bool AllowRegularCast;
    bool AllowInstantConsumableCast;
    bool AllowUpdateCast;

    bool CanStartCasting(bool isInstantConsumable) const
    {
        return AllowRegularCast || (isInstantConsumable && AllowInstantConsumableCast);
    }

    // by a ConcentrationStatus or a CastingComponent
    template <class TSource>
    void ApplyRestrictions(const TSource& source)
    {
        AllowManualRotate &= source.AllowRotating;
        AllowWalk &= source.AllowWalking;
        if (source.AllowCancellationByAction)
            return;
        AllowRegularCast = false;
        AllowInstantConsumableCast &= source.AllowInstantConsumables;
    }

    void Serialize(INetworkStream& stream)
    {
        stream.Process(AllowManualRotate);
        stream.Process(AllowWalk);
        stream.Process(AllowRegularCast);
        stream.Process(AllowInstantConsumableCast);
        stream.Process(AllowUpdateCast);
    }
};

struct Velocity
{
    Vector2 Value;

    void Serialize(INetworkStream& stream)
    {
        stream.Process(Value.x, CastType::Short, 100);
        stream.Process(Value.y, CastType::Short, 100);
    }
};

// of the last step, after all collisions
struct ActualVelocity : Velocity
{};

// First the direction that steering wants, of any length, then the velocity made of it.
struct DesiredVelocity : Velocity
{};

// Pushes and other motions of one tick, which add to it.
struct ExternalVelocity : Velocity
{};

struct DesiredLookDirection
{
    Vector2 Value;
};

struct LookDirection
{
    Vector2 Value;
};

// present only while casting
struct ManualCastingDirection
{
    Vector2 Value;
};

}
