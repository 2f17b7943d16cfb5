#pragma once

namespace Lib::Engine
{

// Fills the TypeData of vectors, matrices, dates and the like, so that no header needs to know them.
void DescribeBuiltInValues();

}
