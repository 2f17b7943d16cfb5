#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/components/vfx_attach_place.h"
#include "battle/foundation/identity/subject.h"
#include "battle/foundation/space/transform_component.h"
#include "config/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::Effect
{

// What a new effect is told. What is left out is none.
struct EffectArguments
{
    ResourceId<Configs::EffectConfig> EffectConfig{};
    Space::FollowParentModes InheritTransform = Space::FollowParentModes::Nothing;
    Entity Aim = Entity::Null;
    Entity Caster = Entity::Null;
    // the first effect of the chain; none: this one
    ResourceId<Configs::EffectConfig> RootEffectConfig{};
    ResourceId<Configs::AbilityConfig> RootAbility{};
    Component::Subject Subject{};
    float Preparation = 0;
    float CurrentAngle = 0;
    Entity TriggerHitsLimiterEntity = Entity::Null;
};

// outlives its entity, until the effect system has ended the effect
struct EffectComponent
{
    ResourceId<Configs::EffectConfig> EffectConfig;
    Space::FollowParentModes InheritTransform;
    Entity Aim;
    Entity Caster;
    Entity Effect;
    ResourceId<Configs::EffectConfig> RootEffectConfig;
    ResourceId<Configs::AbilityConfig> RootAbility;
    Component::Subject Subject;
    float Preparation;
    float CurrentAngle;
    Entity TriggerHitsLimiterEntity;

    EffectComponent() = default;
    explicit EffectComponent(const EffectArguments& arguments)
        : EffectConfig(arguments.EffectConfig),
          InheritTransform(arguments.InheritTransform),
          Aim(arguments.Aim),
          Caster(arguments.Caster),
          Effect(Entity::Null),
          RootEffectConfig(arguments.RootEffectConfig.IsEmpty() ? arguments.EffectConfig : arguments.RootEffectConfig),
          RootAbility(arguments.RootAbility),
          Subject(arguments.Subject),
          Preparation(arguments.Preparation),
          CurrentAngle(arguments.CurrentAngle),
          TriggerHitsLimiterEntity(arguments.TriggerHitsLimiterEntity)
    {}
};

struct EffectReferenceComponent
{
    Entity Effect;
};

// What clients show on the target.
struct FeedbackComponent
{
    ResourceId<Configs::FeedbackView> Value;
    Effect::VfxAttachPlace VfxAttachPlace;
    std::uint32_t TargetIdentity;

    void Serialize(INetworkStream& stream)
    {
        Value.Serialize(stream);
        stream.ProcessEnum(VfxAttachPlace);
        stream.Process(TargetIdentity);
    }
};

struct TagFeedbackLooping
{};

// Pulls the target towards the owner.
struct RopeComponent
{
    Entity Owner;
    Entity Target;
    float MaxDistance;
    float ShrinkSpeed;
    float BreakDistance;
};

struct VfxRopeComponent
{
    std::uint32_t OwnerIdentity;
    std::uint32_t TargetIdentity;

    void Serialize(INetworkStream& stream)
    {
        stream.Process(OwnerIdentity);
        stream.Process(TargetIdentity);
    }
};

// An actor that runs an effect from its start on.
struct StaticEffectSpawner
{
    ResourceId<Configs::EffectConfig> EffectId;
};

}
