#pragma once

namespace Headless
{

// Plays the tutorial server's script with each start class, one battle after the other, and prints its stages. False
// when one of them doesn't end with the tutorial's result.
bool PlayTutorials();

}
