#pragma once

namespace Lib::Art
{

// A .controller file gives an animator's controller at its address, as docs/art.md says.
void RegisterControllerImporter();

}
