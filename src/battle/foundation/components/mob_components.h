#pragma once

#include "battle/foundation/battle_types.h"

#include <cstdint>

// What a monster is about to do, and how far it has been captured.
namespace Mechanic::Battle::Impl::Shared::Component::Mob
{

struct AttackRadius
{
    float Value;

    void Serialize(INetworkStream& stream) { stream.Process(Value); }
};

// Whom a monster is after, and how many seconds more once it has lost sight of him.
struct Prey
{
    Entity Value;
    float TimeToChaseAfterTargetNotVisible;
};

struct StateBrainSeekingOfAim
{};

struct StateBrainChasingOfAim
{};

struct StateBrainAttackOfAim
{};

struct StateBrainReturnToSpawner
{};

struct StateBrainWaitingForReturnCooldown
{};

struct TagMonster
{};

struct TagChest
{};

// An actor that fighters can capture.
struct CaptureTargetComponent
{
    // where a capture starts
    float CaptureRadius;
    // seconds
    float CaptureTime;
    // where it goes on
    float HoldRadius;

    void Serialize(INetworkStream& stream)
    {
        stream.Process(CaptureRadius);
        stream.Process(CaptureTime);
        stream.Process(HoldRadius);
    }
};

// by whom, and how far
struct CaptureProgressComponent
{
    Entity SourceEntity;
    std::uint32_t SourceIdentity;
    std::int32_t SourceTeamId;
    float Progress;
    float StartedAt;

    float GetDuration(double elapsedTime) const { return float(elapsedTime) - StartedAt; }

    void Serialize(INetworkStream& stream)
    {
        stream.Process(Progress);
        stream.Process(SourceIdentity);
        stream.Process(SourceTeamId);
    }
};

struct CaptureSourceComponent
{
    std::uint16_t NumCaptured;

    void Serialize(INetworkStream& stream) { stream.Process(NumCaptured); }
};

struct TagCaptured
{
    void Serialize(INetworkStream&) {}
};

}
