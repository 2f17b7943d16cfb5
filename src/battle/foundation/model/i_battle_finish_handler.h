#pragma once

#include "battle/foundation/identity/subject.h"

#include <cstdint>

namespace Mechanic::Battle::Impl::Server
{

// Turns deaths and victories into the players' results.
class IBattleFinishHandler
{
public:
    using Subject = Shared::Component::Subject;

    virtual ~IBattleFinishHandler() = default;

    // Once his whole team is dead; its members share their place.
    virtual void HandlePlayerDeath(Subject deceased, Subject killer, std::int32_t place) = 0;
    // At the moment of death: by the time of the result the killer may be gone, or wear something else.
    virtual void CollectKillerData(Subject deceased, Subject killer) = 0;
    virtual void HandlePlayerWin(std::uint32_t identityValue) = 0;
};

}
