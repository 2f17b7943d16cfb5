#pragma once

namespace Mechanic::Battle::Duels
{

// Sets each monster against one fighter of each class, and prints what it does to one who stands still and how long it
// lasts against one who fights. Returns how many monsters don't play as they should.
int TryMonsters();

}
