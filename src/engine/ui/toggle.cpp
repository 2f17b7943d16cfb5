/*
 * Stores a toggle's value and tells others of a change.
 */
#include "engine/ui/toggle.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void Toggle::SetValue(bool value)
{
    // The new value is stored before the calls go out, so setting the same value from within one
    // ends here.
    if (std::exchange(_value, value) == value)
        return;

    Ref<Toggle> self = this;
    _authoredChange.Invoke(Engine::Value::Of(value));
    // one of those calls may have destroyed it
    if (self)
        _onValueChanged.Raise(value);
}

void Toggle::Describe(TypeBuilder<Toggle>& type)
{
    type.Define<Component>({
        FIELD(_value, .Json = "value"),
        FIELD(_authoredChange, .Json = "onValueChanged"),
    });
}

}
