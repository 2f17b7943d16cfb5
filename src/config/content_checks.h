#pragma once

namespace Mechanic
{

// Rules for A/B variants and flags that the content step watches.
void AddConfigChecks();

// What fighters, classes and items need to work.
void AddGearChecks();

}
