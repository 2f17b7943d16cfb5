#include "engine/ui/canvas_group.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void CanvasGroup::Describe(TypeBuilder<CanvasGroup>& type)
{
    type.Define<Component>({
        FIELD(Alpha, .Json = "alpha"),
        FIELD(IsInteractable, .Json = "interactable"),
    });
}

}
