#pragma once

#include "tests/programs/player/walk.h"
#include "tests/programs/player/words.h"

// What the screen of friends would do.

namespace Walks
{

// do invite NAME      into the player's squad, as soon as that friend is online
Action InviteFriend(Words& words);

// do chatter COUNT    says "line 1" and so on in the chat
Action Chatter(Words& words);

// what ExpectHeld says of them
Action ExpectContacts();
Action ExpectSquad();

}
