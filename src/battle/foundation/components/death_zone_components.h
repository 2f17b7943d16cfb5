#pragma once

#include "battle/foundation/battle_types.h"
#include "config/forward.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Shared::Component::DeathZone
{

// Everything outside a circle, which shrinks and moves from stage to stage.
struct DeathZone
{
    // on whoever is in the zone
    ResourceId<Configs::EffectConfig> EffectId;
    // the stage's number
    std::int32_t CurrentIteration;
    float LastRadius;
    float CurrentRadius;
    float NextRadius;
    Vector2 LastPosition;
    Vector2 CurrentPosition;
    Vector2 NextPosition;
    float CurrentTimerTimeLeft;
    // the circle is on its way to the next one
    bool IsChanging;

    // true outside the safe circle: there the zone is
    bool Contains(Vector2 point) const { return glm::distance(CurrentPosition, point) > CurrentRadius; }

    void Serialize(INetworkStream& stream)
    {
        for (float* value :
             {&CurrentPosition.x, &CurrentPosition.y, &NextPosition.x, &NextPosition.y, &CurrentRadius, &NextRadius})
            stream.Process(*value, CastType::Int, 100);
        stream.Process(CurrentTimerTimeLeft);
        stream.Process(IsChanging);
    }
};

// The phases of the zone's timer: the circle moves, or waits.
struct TagTimerDeathZoneChange
{};

struct TagTimerDeathZonePause
{};

}
