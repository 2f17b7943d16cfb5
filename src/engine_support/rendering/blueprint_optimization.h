#pragma once

#include "engine/base/guid.h"
#include "engine/scene/scene_behaviour.h"

#include <string>

// Marks that tools leave on templates whose meshes they have joined, and opt-outs. The program reads none of them.

namespace Lib::Engine
{

class BlueprintOptimizationResult : public SceneBehaviour
{
public:
    // 128 bits
    Guid SourceHash() const { return Guid::TryParse(_sourceHash).value_or(Guid()); }

    static void Describe(TypeBuilder<BlueprintOptimizationResult>& type);

private:
    std::string _sourceHash;
};

class BlueprintOptimizationSource : public SceneBehaviour
{
public:
    bool NoAutoOptimize = false;
    bool NoAutoReplace = false;

    static void Describe(TypeBuilder<BlueprintOptimizationSource>& type);
};

struct IBlocksBlueprintOptimization
{};

}
