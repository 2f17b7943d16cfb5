#pragma once

namespace Lib::Art
{

// A .clips file holds poses and clips, as docs/art.md says. "Wear/Moves.clips" gives "Wear/Moves/Run" and so on.
void RegisterClipImporter();

}
