#pragma once

#include "engine/base/color.h"
#include "engine/describe/forward.h"

#include <string>
#include <string_view>
#include <vector>

// The numbers and colours of particle systems. Each is read at a time from 0 to 1, and with a particle's luck from 0
// to 1, which chooses between the two sides of "..". A file writes them so:
//
//   2                  a constant
//   "1..3"             a range
//   "0 1@0.2 0"        a curve: straight between its keys, which are evenly spread unless "@" gives their time
//   "0 1 0 .. 0 2 0"   between two curves

namespace Lib::Engine
{

template <class T>
struct ParticleKey
{
    float Time = 0;
    T Value{};

    static void Describe(TypeBuilder<ParticleKey>& type);
};

enum class ParticleNumberMode
{
    Constant,
    Curve,
    TwoCurves,
    TwoConstants,
};

class ParticleNumber
{
public:
    float CurveMultiplier = 1; // without effect on constants

    ParticleNumber(float constant = 0) : _low(constant), _high(constant) {}
    ParticleNumber(float low, float high) : _low(low), _high(high) {}

    ParticleNumberMode Mode() const;

    // of constants
    float Low() const { return _low; }
    float High() const { return _high; }

    float At(float time, float luck) const
    {
        return _lowCurve.empty() ? _low + (_high - _low) * luck : OnCurves(time, luck);
    }

    std::string ToText() const;
    bool FromText(std::string_view text);

    static void Describe(TypeBuilder<ParticleNumber>& type);

private:
    float OnCurves(float time, float luck) const;

    // Constants need no memory of their own.
    float _low;
    float _high;
    std::vector<ParticleKey<float>> _lowCurve;
    std::vector<ParticleKey<float>> _highCurve;
};

// Written as a number is, with colours for the values: "#ffffff #ffd940@0.3 $gold/0".
class ParticleColor
{
public:
    ParticleColor(const Color& constant = Color::White()) : _low(constant), _high(constant) {}
    ParticleColor(const Color& low, const Color& high) : _low(low), _high(high) {}

    Color At(float time, float luck) const;

    std::string ToText() const;
    bool FromText(std::string_view text);

    static void Describe(TypeBuilder<ParticleColor>& type);

private:
    Color _low;
    Color _high;
    std::vector<ParticleKey<Color>> _lowCurve;
    std::vector<ParticleKey<Color>> _highCurve;
};

}
