#pragma once

namespace Walks
{

class Player;
class Target;

// Drags the target's list until the target is in view, and leaves the list at rest. A row that a list hasn't made yet
// needs an "in" that names the list, which is then searched.
void Reveal(Player& player, const Target& target);

}
