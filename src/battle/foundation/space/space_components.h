#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Impl::Shared::Component
{

// How far an entity reaches in collisions.
struct ColliderRadius
{
    float Value;

    void Serialize(INetworkStream& stream) { stream.Process(Value, CastType::Short, 100); }
};

// How near a player must be to keep an actor awake.
struct SleepRadius
{
    float Radius;
    float RadiusSqr;
    // asks for a test in the next pass, whatever the distance was
    bool ForceCheck;

    SleepRadius() = default;
    constexpr explicit SleepRadius(float radius) : Radius(radius), RadiusSqr(radius * radius), ForceCheck(true) {}

    static const SleepRadius SmallRadius;
    static const SleepRadius BigRadius;
    static const SleepRadius MaxRadius;
};

inline constexpr SleepRadius SleepRadius::SmallRadius{25};
inline constexpr SleepRadius SleepRadius::BigRadius{40};
inline constexpr SleepRadius SleepRadius::MaxRadius{600};

// On clients the entity's view fades out, in seconds, before it goes.
struct DestroyAfterFadeOut
{
    float FadeOutTime;

    void Serialize(INetworkStream& stream) { stream.Process(FadeOutTime); }
};

}
