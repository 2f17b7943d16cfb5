/*
 * Rounds chances to hundredths of a percent and switches their limit on and off.
 */
#include "core/math/probability.h"

#include "engine/describe/type_builder.h"

#include <cmath>

namespace Lib::Engine::Mathematics
{

void Probability::SetEnabled(bool enabled)
{
    // Only the change from disabled to enabled resets the value; enabling again keeps what was
    // set.
    if (enabled && !_enabled)
        _value = 100;
    _enabled = enabled;
}

float Probability::TruncProbability(float probability) { return std::nearbyint(probability * 100) / 100; }
// 0.125 becomes 1250 hundredths, thus 12.5 percent.
float Probability::NormalizedToProbability(float normalized) { return std::nearbyint(normalized * 100 * 100) / 100; }

void Probability::Describe(TypeBuilder<Probability>& type) { type.Define({FIELD(_enabled), FIELD(_value)}); }

}
