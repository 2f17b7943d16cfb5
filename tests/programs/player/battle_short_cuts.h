#pragma once

#include "tests/programs/player/commands.h"

namespace Walks
{

// Both read the client's world, but act only as a player does. They end early with the battle or the fighter's life.
//
//     steer GOAL [within SECONDS]    to X Y on the map; the nearest enemy, fighter, monster, chest or loot; the
//                                    tutorial's target; or safe, the centre of the next circle
//     steer GOAL for SECONDS         no further than he comes in that time
//     fight [KIND] [within SECONDS]  the nearest enemy, or the nearest of that kind, until it is dead. While he sees
//     none,
//                                    he makes for the tutorial's target or the safe centre
//     fight all [within SECONDS]     one after the other, for as long as he lives
Action Steer(Words& words);
Action Fight(Words& words);

// WHAT [within SECONDS]: waits for the own fighter to be "astral", or "real"; for the "result", and prints its place;
// or for the tutorial's "lesson UID".
Action Await(Words& words);

// The table in stage_directions.cpp tells what may follow.
Action ReadStageDirection(Words& words);

// NAME N SECONDS [whole]: NAME.png, a sheet of N moments from now to then, cut to the fighters and monsters in view.
Action Strip(Words& words);

// "CAPTION": keeps the screen as it is. NAME: NAME.png, a sheet of all that was kept since the last one.
Action Keep(Words& words);
Action WriteKept(Words& words);

}
