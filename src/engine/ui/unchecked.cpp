/*
 * Registers the reason as the main field of Unchecked.
 */
#include "engine/ui/unchecked.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void Unchecked::Describe(TypeBuilder<Unchecked>& type) { type.Define<Component>({FIELD(Reason, .IsMain = true)}); }

}
