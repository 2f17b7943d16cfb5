#pragma once

#include "battle/foundation/battle_types.h"
#include "battle/foundation/identity/subject.h"
#include "battle/foundation/space/transform_component.h"
#include "config/forward.h"

namespace Mechanic::Battle::Impl::Shared::Component::Effect
{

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
};

struct EffectReferenceComponent
{
    Entity Effect;
};

struct FeedbackComponent
{
    void Serialize(INetworkStream&) {}
};

struct TagFeedbackLooping
{};

struct RopeComponent
{};

struct VfxRopeComponent
{
    void Serialize(INetworkStream&) {}
};

struct StaticEffectSpawner
{};

}
