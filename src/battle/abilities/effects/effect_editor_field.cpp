/*
 * Writes a value into the one described member of an object that carries a given role.
 */
#include "battle/abilities/effects/effect_editor_field.h"

#include "engine/base/error.h"

namespace Mechanic::Battle::Impl::Shared::Graph
{

using namespace Lib::Engine;

void EffectEditorFieldAttribute::SetValue(const WholeObject& object, const Value& value,
                                          EffectEditorFieldTypes::Role fieldType)
{
    const PlacedField* found = nullptr;
    for (auto& field : object.Class->Order)
    {
        if (field.Row->EffectEditorField != fieldType)
            continue;
        // The search goes on after a hit, so a second member with the role is refused before
        // anything is written.
        if (found)
            throw Error("EffectEditorFieldTypes duplicated values");
        found = &field;
    }
    if (!found)
        throw Error("Failed to find property");
    // Nothing is converted below, so the types must be identical: an int is refused for a float
    // member.
    if (value.Type() != found->Row->Type)
        throw ArgumentError("The value is not of the member's type", "value");
    CopyValue(static_cast<std::byte*>(object.Object) + found->Offset, value.Data(), *value.Type());
}

}
