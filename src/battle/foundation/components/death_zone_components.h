#pragma once

#include "battle/foundation/battle_types.h"

namespace Mechanic::Battle::Impl::Shared::Component::DeathZone
{

struct DeathZone
{
    void Serialize(INetworkStream&) {}
};

struct TagTimerDeathZoneChange
{};

struct TagTimerDeathZonePause
{};

}
