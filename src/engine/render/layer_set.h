#pragma once

#include "engine/describe/forward.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Lib::Engine
{

// Some of the 32 layers. Files name them: "Default, Bushes", "all", "all but NotVisible", "".
struct LayerSet
{
    std::uint32_t Bits = 0;

    static constexpr LayerSet All() { return {~0u}; }

    bool Has(int layer) const { return (Bits >> layer & 1) != 0; }

    bool operator==(const LayerSet&) const = default;

    std::string ToText() const;
    bool FromText(std::string_view text);

    static void Describe(TypeBuilder<LayerSet>& type);
};

}
