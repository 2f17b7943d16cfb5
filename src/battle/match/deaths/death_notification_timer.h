#pragma once

#include "battle/foundation/identity/subject.h"

namespace Mechanic::Battle::Impl::Server::Component
{

// On the timer between a fighter's death and his result.
struct DeathNotificationTimer
{
    Shared::Component::Subject DeadSubject;
    // nobody where the zone did it alone
    Shared::Component::Subject KillerSubject;
};

}
