#include "engine/ui/button.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void Button::Click()
{
    Ref<Button> self = this;
    _authoredClick.Invoke();
    // one of those calls may have destroyed it
    if (self)
        _onClick.Raise();
}

void Button::Describe(TypeBuilder<Button>& type)
{
    type.Define<Component>({
        FIELD(_isInteractable, .Json = "interactable"),
        FIELD(_authoredClick, .Json = "onClick"),
    });
}

}
