#pragma once

#include "engine/render/shader_values.h"

#include <array>

namespace Lib::Engine
{

// Where one draw finds its values: the first that has one wins. Places may be empty.
struct ValueSources
{
    struct Found
    {
        std::span<const float> Numbers = {};
        int Whole = 0;
        Texture* Image = nullptr;
    };

    std::array<const ShaderValues*, 4> InOrder;

    // all empty when nobody has it
    Found Find(int id) const
    {
        for (auto* values : InOrder)
            if (auto* entry = values ? values->Find(id) : nullptr)
                return {values->NumbersOf(*entry), entry->Whole, entry->Image.Get()};
        return {};
    }
};

}
