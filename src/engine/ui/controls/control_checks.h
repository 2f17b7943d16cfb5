#pragma once

namespace Lib::Engine
{

// Adds to the content step: what waits for pointers has a graphic that takes hits, on its node or below.
void AddControlChecks();

}
