/*
 * Converts values between described types and words the errors for those that don't fit. Parameter
 * reads and writes through ConvertParameter and throws when it returns false, except for a read in
 * the parameter's own type: there a missing value leaves the caller's fresh one.
 */
#include "battle/abilities/nodegraph/parameter.h"

#include "battle/abilities/nodegraph/type_extension.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/describe/values.h"

namespace Lib::NodeGraph
{

void IParameter::Describe(Engine::TypeBuilder<IParameter>& type) { type.Define({}); }

void ThrowWrongGet(const Engine::TypeInfo& wanted, const Engine::TypeInfo& actual)
{
    throw Engine::CastError(Engine::Format("Trying to get parameter of type {0}, but it is of type {1}",
                                           PrettyName(wanted), PrettyName(actual)));
}

void ThrowWrongSet(const Engine::TypeInfo& given, const Engine::TypeInfo& actual)
{
    throw Engine::CastError(Engine::Format("Trying to set parameter of type {0}, but it is of type {1}",
                                           PrettyName(given), PrettyName(actual)));
}

bool ConvertParameter(const void* from, const Engine::TypeInfo& fromType, void* to, const Engine::TypeInfo& toType)
{
    using Engine::TypeKind;

    std::size_t count = 0;
    // Unwrapped first, so an optional 2.5 is converted as the float 2.5. If the target is
    // optional, too, the second round wraps it again below.
    if (fromType.Kind == TypeKind::Optional)
    {
        auto* value = fromType.List->Elements(from, count);
        return value && ConvertParameter(value, *fromType.Element, to, toType);
    }
    if (toType.Kind == TypeKind::Optional)
    {
        // Checked before the resize, so that a refused value leaves the target unchanged.
        if (&fromType != toType.Element)
            return false;
        toType.List->Resize(to, 1);
        Engine::CopyValue(toType.List->Elements(to, count), from, fromType);
        return true;
    }
    if (fromType.Kind == TypeKind::Reference && toType.Kind == TypeKind::Reference)
    {
        // The object itself decides whether it fits, not the declared types. A null reference
        // counts as missing, even between equal types.
        auto object = Engine::Pointed(from, fromType);
        return object.Object && Engine::Refer(to, toType, object);
    }
    if (&fromType != &toType)
        return false;
    Engine::CopyValue(to, from, fromType);
    return true;
}

}
