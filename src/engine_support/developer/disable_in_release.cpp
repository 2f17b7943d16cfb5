/*
 * Registers DisableInRelease and DeleteMarkerObject, neither of which adds fields of its own to
 * its base type.
 */
#include "engine_support/developer/disable_in_release.h"

#include "engine/describe/type_builder.h"
#include "engine_support/developer/delete_marker_object.h"

namespace Lib::Engine
{

void DisableInRelease::Describe(TypeBuilder<DisableInRelease>& type) { type.Define<SceneBehaviour>({}); }
void Utils::DeleteMarkerObject::Describe(TypeBuilder<DeleteMarkerObject>& type) { type.Define<Asset>({}); }

}
