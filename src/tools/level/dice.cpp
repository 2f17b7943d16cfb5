/*
 * Derives chance from 64-bit keys. For mixes numbers into a key to make new dice; rolls advance
 * the state, while noise reads the key alone and so gives the same height for a point however
 * often it is asked.
 */
#include "tools/level/dice.h"

#include "engine/base/numbers.h"

#include <glm/common.hpp>

namespace App::Level
{

using namespace Lib::Engine;

// Unsigned overflow wraps by design. Handing in an earlier result continues it: HashOf("b",
// HashOf("a")) equals HashOf("ab").
std::uint64_t HashOf(std::string_view text, std::uint64_t before)
{
    for (unsigned char letter : text)
        before = (before ^ letter) * 1099511628211u;
    return before;
}

Dice::Dice(std::int32_t seed, std::string_view name) : Dice(Dice(HashOf(name)).For(seed)) {}

Dice Dice::For(std::int32_t a, std::int32_t b) const
{
    // The cast to 32 bits keeps a negative b out of the half that belongs to a.
    return Dice(RandomState{_key ^ (std::uint64_t(std::uint32_t(a)) << 32 | std::uint32_t(b))}.Next());
}

Dice Dice::For(Vector2 point) const { return For(RoundTo<int>(point.x * 10), RoundTo<int>(point.y * 10)); }

Vector2 Dice::InCircle(float radius)
{
    // The root spreads points evenly over the area; without it they would crowd at the centre.
    const float distance = radius * std::sqrt(Share());
    return Turned({0, distance}, Between(0, 360));
}

float Dice::Noise(Vector2 point, float size) const
{
    // the finer layer lies askew, which hides the grid of both
    const Vector2 askew{point.x * 1.7f + point.y * 1.3f, point.y * 1.7f - point.x * 1.3f};
    return 0.7f * SmoothNoise(point / size) + 0.3f * SmoothNoise(askew / size);
}

float Dice::SmoothNoise(Vector2 point) const
{
    const Vector2 corner = glm::floor(point);
    const Vector2 share = glm::smoothstep(0.f, 1.f, point - corner);
    const int x = TruncTo<int>(corner.x), y = TruncTo<int>(corner.y);
    // The key's upper 24 bits become a height in [-1, 1).
    auto height = [&](int right, int up) { return float(For(x + right, y + up)._key >> 40) / (1 << 23) - 1; };
    return glm::mix(glm::mix(height(0, 0), height(1, 0), share.x), glm::mix(height(0, 1), height(1, 1), share.x),
                    share.y);
}

}
