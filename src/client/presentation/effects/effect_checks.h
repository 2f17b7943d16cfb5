#pragma once

namespace Mechanic
{

// Has the content step refuse effects that can't be fitted to their shapes.
void AddEffectChecks();

}
