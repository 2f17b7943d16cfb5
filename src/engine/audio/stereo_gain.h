#pragma once

namespace Lib::Engine
{

// the factors on what each ear gets of a sound
struct StereoGain
{
    float Left = 0;
    float Right = 0;

    bool operator==(const StereoGain&) const = default;
};

}
