#pragma once

#include "engine/base/color.h"
#include "engine/describe/forward.h"

#include <cstdint>

namespace App::Settings::Resource
{

// A player's colour among his teammates, known by his number in the team.
class TeammateColor
{
public:
    TeammateColor() = default;
    constexpr explicit TeammateColor(std::int32_t teammateId) : _teammateId(teammateId) {}

    static constexpr TeammateColor FromTeammateId(std::int32_t id) { return TeammateColor(id); }

    // as the current team config says
    Lib::Engine::Color Color() const;

    bool operator==(const TeammateColor&) const = default;

    static void Describe(Lib::Engine::TypeBuilder<TeammateColor>& type);

private:
    std::int32_t _teammateId = 0;
};

}
