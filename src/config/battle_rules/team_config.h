#pragma once

#include "config/ab/ab.h"
#include "config/forward.h"
#include "engine/assets/asset.h"
#include "engine/base/color.h"

#include <cstdint>
#include <vector>

namespace App::Settings::Resource
{

// The colours of teammates, and how they raise each other.
class TeamConfig : public Lib::Engine::Asset
{
public:
    std::vector<Lib::Engine::Color> TeammateColors;

    Mechanic::Battle::Impl::Shared::Configs::TeammateKnockDownConfig* TeammateKnockDownConfig() const;

    // The colours begin anew after the last one. Without any, and for a negative number, an IndexError.
    Lib::Engine::Color GetColorByTeammateId(std::int32_t id) const;

    static void Describe(Lib::Engine::TypeBuilder<TeamConfig>& type);

private:
    Mechanic::AB<Mechanic::Battle::Impl::Shared::Configs::TeammateKnockDownConfig> _teammateKnockDownConfig;
};

}
