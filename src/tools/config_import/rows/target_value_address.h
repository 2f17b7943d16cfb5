#pragma once

#include "engine/describe/forward.h"

#include <string>
#include <vector>

namespace App::ConfigImport
{

// One step into a config. Indexes count from 1, as sheets do.
struct AddressPart
{
    enum class Kind
    {
        FieldAddress,      // Stats: by its name in the code or in files
        FixedIndexAddress, // [2]
        NamedIndexAddress, // [rank]: the row's cell of that name has the index
        IndexAddress,      // []: the index of the indexed submapper
        ParameterAddress,  // damage(parameter)
    };

    Kind What;
    std::string Name;
};

// The way to a value inside a config, as "Levels.[].SpeedModifier.Factor".
struct TargetValueAddress
{
    std::string Text;

    bool IsEmpty() const { return Text.empty(); }
    std::string Render(std::string_view onEmpty = "(empty)") const { return IsEmpty() ? std::string(onEmpty) : Text; }

    std::vector<AddressPart> Parts() const;

    TargetValueAddress operator+(const TargetValueAddress& rest) const
    {
        return {IsEmpty() || rest.IsEmpty() ? Text + rest.Text : Text + "." + rest.Text};
    }

    static void Describe(Lib::Engine::TypeBuilder<TargetValueAddress>& type);
};

}
