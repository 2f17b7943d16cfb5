#pragma once

#include "tests/programs/player/walk.h"
#include "tests/programs/player/words.h"

// What the screen of friends would do.

namespace Walks
{

// do invite NAME      into the player's squad, as soon as that friend is online
Action InviteFriend(Words& words);

// do follow           waits for an invitation, and accepts it
Action FollowInvitation(Words& words);

}
