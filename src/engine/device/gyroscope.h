#pragma once

#include "engine/base/vectors.h"

namespace Lib::Engine
{

// How the device is held. A port that has the sensor writes the attitude while it is enabled; anywhere else it stays.
struct Gyroscope
{
    static inline bool IsEnabled = false;

    // right-handed, as sensors give it
    static inline Quaternion Attitude{1, 0, 0, 0};
};

}
