#include "engine/ui/controls/pointer_event.h"

#include "engine/scene/component_cast.h"
#include "engine/ui/controls/slider.h"

namespace Lib::Engine
{

bool NeedsHits(Component& component)
{
    if (auto* slider = PartOf<Slider>(component))
        return slider->IsInteractable();
    return PartOf<IPressHandler>(component) || PartOf<IClickHandler>(component) || PartOf<IDragHandler>(component) ||
           PartOf<IWheelHandler>(component);
}

}
