#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Impl::Shared::Component::Effect
{

// outlives its entity, until the effect system has ended the effect
struct EffectComponent
{};

struct EffectReferenceComponent
{};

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
