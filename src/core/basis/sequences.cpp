/*
 * Supplies the random positions for Shuffle and the interpolated percentile behind MedianWithLerp.
 */
#include "core/basis/sequences.h"

#include "engine/base/checked.h"
#include "engine/base/date_time.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"

#include <algorithm>
#include <cmath>

namespace Lib::Basis
{

using namespace Engine;

std::int32_t NextShuffleIndex(std::int32_t count)
{
    // Seeded once, on the first call; later calls continue the same sequence.
    static RandomStream random(DateTime::UtcNow().Ticks());
    return random.Next(0, count);
}

float PercentileWithLerp(std::vector<float> source, float fraction)
{
    if (source.empty())
        throw ArgumentError("Non-empty list is expected.", "source");
    // Written as a negation so that NaN is rejected too.
    if (!(fraction > 0 && fraction <= 1))
        throw OutOfRangeError("Fraction should be in range: (0;1).", "fraction");

    std::ranges::sort(source);
    // For 10, 20, 30, 40 and 0.5 the place is 1.5, halfway between 20 and 30, which gives 25.
    float place = static_cast<float>(source.size() - 1) * fraction;
    float low = At(source, TruncTo<std::int64_t>(std::floor(place)));
    float high = At(source, TruncTo<std::int64_t>(std::ceil(place)));
    return low + (high - low) * (place - std::floor(place));
}

}
