/*
 * Draws and blends values between two ends, and describes both range types by their ends.
 */
#include "core/struct/ranges.h"

#include "engine/base/random.h"
#include "engine/describe/type_builder.h"

#include <algorithm>

namespace Lib::Struct
{

using namespace Engine;

float FloatRange::RandomInRange() const { return Random::Float(Min, Max); }

// From 2 to 6, t = 0.25 gives 3; t = 1.5 counts as 1 and gives 6.
float FloatRange::Lerp(float t) const { return Min + (Max - Min) * std::clamp(t, 0.0f, 1.0f); }

void FloatRange::Describe(TypeBuilder<FloatRange>& type) { type.Define({FIELD(Min), FIELD(Max)}); }

void IntRange::Describe(TypeBuilder<IntRange>& type) { type.Define({FIELD(Min), FIELD(Max)}); }

}
