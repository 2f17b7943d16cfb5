#pragma once

namespace Mechanic
{

// Clothes that fit every fighter's skeleton; a clip for each ability of an actor.
void AddActorViewChecks();

}
