/*
 * Describes LOD to the engine as the component's main field, on top of SceneBehaviour.
 */
#include "battle/foundation/model/lod_component.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Client::Component
{

void LODComponent::Describe(Lib::Engine::TypeBuilder<LODComponent>& type)
{
    type.Define<SceneBehaviour>({FIELD(LOD, .IsMain = true)});
}

}
