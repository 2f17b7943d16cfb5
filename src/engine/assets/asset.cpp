/*
 * Describes Object and, derived from it, Asset, both without fields.
 */
#include "engine/assets/asset.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void Object::Describe(TypeBuilder<Object>& type) { type.Define({}); }

void Asset::Describe(TypeBuilder<Asset>& type) { type.Define<Object>({}); }

}
