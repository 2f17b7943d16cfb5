/*
 * Describes the two marker behaviours and their fields, with SceneBehaviour as the base.
 */
#include "engine_support/rendering/blueprint_optimization.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void BlueprintOptimizationResult::Describe(TypeBuilder<BlueprintOptimizationResult>& type)
{
    // Described as text; SourceHash() parses it at each call and gives a default Guid when that
    // fails.
    type.Define<SceneBehaviour>({FIELD(_sourceHash)});
}

void BlueprintOptimizationSource::Describe(TypeBuilder<BlueprintOptimizationSource>& type)
{
    type.Define<SceneBehaviour>({FIELD(NoAutoOptimize), FIELD(NoAutoReplace)});
}

}
