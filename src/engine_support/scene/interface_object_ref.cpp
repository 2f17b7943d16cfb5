/*
 * Describes the one stored field, so that each InterfaceObjectRef needs to name just this base.
 */
#include "engine_support/scene/interface_object_ref.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void AnyObjectRef::Describe(TypeBuilder<AnyObjectRef>& type) { type.Define({FIELD(_object)}); }

}
