#pragma once

namespace Lib::Engine
{

// Adds to the content step what files of nodes must keep: each component has its companions, none that
// is allowed once per node stands there twice, and no required reference is empty.
void AddNodeChecks();

}
