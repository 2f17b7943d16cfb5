#pragma once

#include "engine/describe/forward.h"

namespace Lib::Engine
{

// How a tween divides its way over its time. In: slow at first. Out: slow at the end.
enum class Ease
{
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc
};

void Describe(EnumBuilder<Ease>& values);

// of tweens that name none
inline constinit Ease DefaultEase = Ease::OutQuad;

// The part of the way after a part of the time, both from 0 to 1.
double Eased(double fraction, Ease ease);

// where a value between two others is after that part of the time
inline float EasedValue(float from, float to, float fraction, Ease ease)
{
    return from + (to - from) * static_cast<float>(Eased(fraction, ease));
}

}
