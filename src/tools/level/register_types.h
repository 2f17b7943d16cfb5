#pragma once

namespace App::Level
{

// In a table of their own: no file names them, and they must not make a name of the game's ambiguous.
void RegisterLevelTypes();

}
