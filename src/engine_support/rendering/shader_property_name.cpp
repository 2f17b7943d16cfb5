/*
 * Looks up a shader property's number once and keeps it beside the name until a load replaces that
 * name.
 */
#include "engine_support/rendering/shader_property_name.h"

#include "engine/describe/type_builder.h"
#include "engine/render/shader_property.h"

namespace Lib::Engine
{

int ShaderPropertyName::Id() const
{
    if (!_id)
        _id = ShaderPropertyId(_name);
    return *_id;
}

void ShaderPropertyName::Describe(TypeBuilder<ShaderPropertyName>& type)
{
    type.Define({FIELD(_name)});
    // Without this, an object loaded after its first Id() would go on giving the old name's
    // number.
    type.AfterLoad<&ShaderPropertyName::ForgetId>();
}

}
