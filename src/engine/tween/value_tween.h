#pragma once

#include "engine/base/color.h"
#include "engine/base/numbers.h"
#include "engine/base/vectors.h"
#include "engine/tween/tween_state.h"

#include <array>
#include <functional>

namespace Lib::Engine
{

// Every value that a tween can move, as numbers.
using TweenNumbers = std::array<double, 4>;

inline TweenNumbers ToNumbers(int value) { return {static_cast<double>(value)}; }
inline TweenNumbers ToNumbers(float value) { return {value}; }
inline TweenNumbers ToNumbers(const Vector2& value) { return {value.x, value.y}; }
inline TweenNumbers ToNumbers(const Vector3& value) { return {value.x, value.y, value.z}; }
inline TweenNumbers ToNumbers(const Vector4& value) { return {value.x, value.y, value.z, value.w}; }
inline TweenNumbers ToNumbers(const Color& value) { return {value.R, value.G, value.B, value.A}; }

template <class T>
T FromNumbers(const TweenNumbers& numbers)
{
    auto at = [&](int i) { return static_cast<float>(numbers[static_cast<std::size_t>(i)]); };
    if constexpr (std::same_as<T, int>)
        return RoundTo<int>(numbers[0]);
    else if constexpr (std::same_as<T, float>)
        return at(0);
    else if constexpr (std::same_as<T, Vector2>)
        return {at(0), at(1)};
    else if constexpr (std::same_as<T, Vector3>)
        return {at(0), at(1), at(2)};
    else
        return {at(0), at(1), at(2), at(3)};
}

// The one axis that a tween moves; it leaves the others to whoever else moves them.
enum class TweenAxis
{
    All = 0,
    X = 2,
    Y = 4,
    Z = 8,
    W = 16
};

struct TweenOptions
{
    TweenAxis Axis = TweenAxis::All;
    bool Snapping = false; // whole numbers only
};

struct TweenPunchOptions
{
    int Vibrations = 0; // none: no punch
    double Elasticity = 1;
};

class ValueTween final : public TweenState
{
public:
    using Getter = std::function<TweenNumbers()>;
    using Setter = std::function<void(const TweenNumbers&)>;

    ValueTween(Getter get, Setter set, const TweenNumbers& end, double seconds, TweenOptions options,
               TweenPunchOptions punch = {});

private:
    void Begin() override;
    void Apply(double fraction, bool isSilent) override;

    Getter _get;
    Setter _set;
    TweenNumbers _start{};
    TweenNumbers _change; // the end until it begins
    TweenOptions _options;
    TweenPunchOptions _punch;
};

}
