#include "battle/foundation/components/spectation_components.h"

#include "engine/describe/type_builder.h"

namespace Mechanic::Battle::Impl::Shared::Component::Spectation
{

void Describe(Lib::Engine::EnumBuilder<ScrollDirection>& values) { values.Define({VALUE(Backward), VALUE(Forward)}); }

}
