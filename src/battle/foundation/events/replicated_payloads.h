#pragma once

#include "battle/foundation/components/animations.h"
#include "battle/foundation/components/vfx_attach_place.h"
#include "battle/foundation/identity/subject.h"
#include "config/forward.h"

// What happened, as clients learn it. Entities and the like stay on the server.
namespace Mechanic::Battle::Events::Payload
{

using Battle::Impl::Shared::Component::Subject;
using Battle::Impl::Shared::Component::Effect::VfxAttachPlace;
using Battle::Impl::Shared::Configs::AbilityConfig;
using Battle::Impl::Shared::Configs::LootConfig;
using Battle::Impl::Shared::Configs::StatusConfig;
using Battle::Impl::Shared::Configs::VFxForDuration;
namespace Animations = Battle::Impl::Shared::Animations;

struct AbilityCooldownChangedEvent
{
    ResourceId<AbilityConfig> _abilityId;
    float Amount;

    ResourceId<AbilityConfig> AbilityId() const { return _abilityId; }

    void Serialize(INetworkStream& stream)
    {
        stream.Process(_abilityId);
        stream.Process(Amount);
    }
};

struct AbilityCooldownEvent
{
    ResourceId<AbilityConfig> _abilityId;

    ResourceId<AbilityConfig> AbilityId() const { return _abilityId; }

    void Serialize(INetworkStream& stream) { stream.Process(_abilityId); }
};

struct AbilityCooldownUndoEvent
{
    ResourceId<AbilityConfig> _abilityId;

    ResourceId<AbilityConfig> AbilityId() const { return _abilityId; }

    void Serialize(INetworkStream& stream) { stream.Process(_abilityId); }
};

struct AbilityExecutionEvent
{
    std::uint32_t IdentityId;
    Animations::Ability Animation;
    Payload::Subject Subject;
    bool InterruptsRegeneration;
    ResourceId<AbilityConfig> _ability;

    void Serialize(INetworkStream& stream)
    {
        stream.Process(IdentityId);
        stream.ProcessEnum(Animation);
    }
};

// A player has begun to pick up this loot.
struct AutoLootTimerEvent
{
    // the identity of no loot: the player stopped
    static constexpr std::uint32_t ABORT_IDENTITY = 0;

    std::uint32_t LootIdentity;

    static AutoLootTimerEvent CreateAbortAutoLootEvent() { return {ABORT_IDENTITY}; }

    void Serialize(INetworkStream& stream) { stream.Process(LootIdentity); }
};

struct DamageEvent
{
    Entity Caster;
    std::uint32_t Identity;
    Payload::Subject Subject;

    void Serialize(INetworkStream& stream) { stream.Process(Identity); }
};

struct DeathEvent
{
    std::uint32_t Identity;
    Entity Subject;

    void Serialize(INetworkStream& stream) { stream.Process(Identity); }
};

// Clients drop the object with this identity.
struct DestroyIdentityEvent
{
    std::uint32_t Identity;

    void Serialize(INetworkStream& stream) { stream.Process(Identity); }
};

struct ImmuneEvent
{
    void Serialize(INetworkStream&) {}
};

struct LootPickedUpEvent
{
    std::uint32_t ActorIdentity;
    ResourceId<LootConfig> LootConfigId;

    void Serialize(INetworkStream& stream)
    {
        stream.Process(ActorIdentity);
        stream.Process(LootConfigId);
    }
};

struct MissEvent
{
    void Serialize(INetworkStream&) {}
};

struct StatusAppliedEvent
{
    ResourceId<StatusConfig> StatusConfigId;
    Entity TargetEntity;
    // set for each player that receives it
    bool IsSelf;

    void Serialize(INetworkStream& stream)
    {
        stream.Process(StatusConfigId);
        stream.Process(IsSelf);
    }
};

struct VFxForDurationEvent
{
    std::uint32_t ActorIdentity;
    Payload::VfxAttachPlace VfxAttachPlace;
    ResourceId<VFxForDuration> VFx;

    void Serialize(INetworkStream& stream)
    {
        stream.Process(ActorIdentity);
        stream.ProcessEnum(VfxAttachPlace);
        stream.Process(VFx);
    }
};

}
