/*
 * Ranks devices in five rising steps, with a separate value for a device that hasn't been ranked
 * yet.
 */
#pragma once

#include "engine/describe/forward.h"

#include <cstdint>

namespace Mechanic::Settings::Model
{

// How much a device can draw.
enum class GraphicsQualityTier : std::int32_t
{
    // Being zero, this is what a value-initialised tier holds.
    NeedToBeDetermined = 0,
    VeryLow = 1,
    Low = 2,
    Medium = 3,
    Good = 4,
    VeryGood = 5,
};
void Describe(Lib::Engine::EnumBuilder<GraphicsQualityTier>& values);

}
