/*
 * Plain records without behaviour. They carry entities by handle, so a reader has to look up their
 * components itself. AbortCaptureEvent borrows its reason type from ReleaseFromCaptivityEvent,
 * which must therefore stay declared before it.
 */
#pragma once

#include "battle/foundation/battle_types.h"

#include <cstdint>

// What happened, for systems of the server only.
namespace Mechanic::Battle::Events::Payload
{

struct ReleaseFromCaptivityEvent
{
    enum class ReasonEnum : std::int32_t
    {
        // Explicit values with 32-bit storage; a value-initialised event reads as TargetDeath.
        TargetDeath = 0,
        SourceDeath = 1,
        SourceLeftHoldRadius = 2,
    };

    Entity SourceEntity;
    ReasonEnum Reason;
};

struct AbortCaptureEvent
{
    Entity SourceEntity;
    float Duration;
    ReleaseFromCaptivityEvent::ReasonEnum Reason;
};

struct CaptureEvent
{
    Entity SourceEntity;
    float Duration;
};

struct ContestCaptureEvent
{
    Entity SourceEntity;
};

struct ActorAttackedEvent
{
    Entity Attacker;
    Entity Victim;
};

struct InterruptCastingEvent
{
    Entity Target;
};

struct InterruptConcentrationEvent
{
    Entity Target;
};

struct LootExchangeEvent
{
    std::uint32_t LootIdentity;
    Entity Actor;
    bool IsForceApply;
    bool IsManualChoice;
};

}
