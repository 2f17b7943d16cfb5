#pragma once

#include "meta/i_meta_host.h"

namespace App::Client::Meta::States
{

struct MicroLeagueState;

}

namespace Mechanic::MicroLeague
{

// Plans the reminders of a running micro-league anew: its end, lost places, a win. Without one, removes them all.
void RescheduleMicroLeagueNotifications(const Meta::States::MicroLeagueState& state, Meta::IMetaHost& host);

}
