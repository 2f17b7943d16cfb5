#pragma once

#include "tests/programs/player/commands.h"

namespace Walks
{

// Both read the client's world, but act only as a player does. They end early with the battle or the fighter's life.
//
//     steer GOAL [keys] [within SECONDS]      to X Y on the map; the nearest enemy, fighter, monster, chest or loot;
//                                             the tutorial's target; or safe, the centre of the next circle
//     steer GOAL [keys] for SECONDS           no further than he comes in that time
//     fight [KIND] [MANNER] [within SECONDS]  the nearest enemy, or the nearest of that kind, until it is dead. While
//                                             he sees none, he makes for the tutorial's target or the safe centre
//     fight all [MANNER] [within SECONDS]     one after the other, for as long as he lives, or the lesson lasts
//     fight … pictures SECONDS …              and fight_01.png, fight_02.png at such intervals
//
// One finger walks and another aims; with --mouse the keys walk and the mouse aims. MANNER is any of: keys (nothing
// else), tapping (he doesn't aim), skills (whenever one is ready), circling (he never stands).
Action Steer(Words& words);
Action Fight(Words& words);

// [ITEM] [within SECONDS]: taps the icon of loot, or of that item, until the loot is gone. The server may pick it up
// before.
Action Collect(Words& words);

// WHAT [within SECONDS]: waits for the own fighter to be "astral", or "real", or to have "health N"; for the "result",
// and prints its place; or for the tutorial's "lesson UID".
Action Await(Words& words);

// The table in stage_directions.cpp tells what may follow.
Action ReadStageDirection(Words& words);

// NAME N SECONDS [whole] [shapes]: NAME.png, a sheet of N moments from now to then, cut to the fighters and monsters in
// view. With the last word also NAME_shapes.png, where lines show what the server's effects hit, from the start on.
Action Strip(Words& words);

// "CAPTION": keeps the screen as it is. NAME: NAME.png, a sheet of all that was kept since the last one.
Action Keep(Words& words);
Action WriteKept(Words& words);

}
