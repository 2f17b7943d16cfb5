#pragma once

namespace Mechanic::Battle::Duels
{

// Lets a fighter cast every ability of the content at somebody in the open, behind a wall and behind a shield, and
// prints how much health that takes and who is summoned. Returns how many effects never end.
int TryAllAbilities();

}
