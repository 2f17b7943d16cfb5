#pragma once

namespace Lib::Engine
{

// Those that play or are paused; a sequence counts once. For benchmarks.
int LiveTweenCount();

}
