#include "engine/ui/controls/button.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void Button::OnPointerClick(PointerEvent& event)
{
    if (event.IsMain() && TakesInput())
        Click();
}

void Button::Describe(TypeBuilder<Button>& type)
{
    type.Define<Selectable>({
        FIELD(_authoredClick, .Json = "onClick"),
    });
}

}
