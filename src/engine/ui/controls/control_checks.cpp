#include "engine/ui/controls/control_checks.h"

#include "engine/assets/content_checks.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/canvas/graphic.h"
#include "engine/ui/controls/pointer_event.h"

#include <algorithm>

namespace Lib::Engine
{

static void CheckHits(ContentInspection& content, Component& component)
{
    if (!NeedsHits(component))
        return;
    std::vector<Graphic*> graphics;
    component.Node().FindComponentsBelow(graphics, true);
    if (std::ranges::none_of(graphics, &Graphic::TakesHits))
        content.Report(component, "", "a graphic with \"hits\" on its node or below", "none");
}

void AddControlChecks()
{
    ContentChecks::Add("controls", [](ContentInspection& content) {
        content.ForEach<Component>([&](Component& component) { CheckHits(content, component); });
    });
}

}
