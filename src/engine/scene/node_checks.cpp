/*
 * Registers a content check that reports components with missing companions, a further one of a
 * class allowed once per node, and required references that are empty. AddNodeChecks only adds it
 * under the name "nodes"; the work is done when the check runs, for each component that ForEach
 * hands out. Problems are reported and the content stays as it is.
 */
#include "engine/scene/node_checks.h"

#include "engine/assets/content_checks.h"
#include "engine/assets/value_reader.h"
#include "engine/scene/component_class.h"
#include "engine/scene/scene_node.h"

#include <algorithm>

namespace Lib::Engine
{

static void CheckComponent(ContentInspection& content, Component& component)
{
    auto& type = ComponentClassOf(*component.Whole().Class);
    auto& neighbours = component.Node().Components();
    auto is = [](const ClassInfo& wanted) {
        return [&wanted](auto& other) { return other->Whole().Class->Is(wanted); };
    };
    for (auto* companion : type.Companions)
        if (std::ranges::none_of(neighbours, is(*companion)))
            content.Report(component, "", "a " + companion->Name + " on the same node", "none");
    // The search stops at the first of that class, so of three the second and third are reported
    // and the first is not.
    if (type.OnePerNode && std::ranges::find_if(neighbours, is(*type.OnePerNode))->get() != &component)
        content.Report(component, "", "one " + type.OnePerNode->Name + " on a node", "another one");
}

static void CheckRequired(ContentInspection& content, Component& component)
{
    const auto whole = component.Whole();
    for (auto& field : whole.Class->Order)
    {
        if (!field.Row->Required)
            continue;
        // Reaches references nested in the field too, and each empty one gives a report of its
        // own.
        VisitReferences(static_cast<char*>(whole.Object) + field.Offset, *field.Row->Type,
                        [&](void* slot, const TypeInfo& type) {
                            if (!type.Pointer->Get(slot))
                                content.Report(component, field.Row->FileName(), ExpectedText(type), "none");
                        });
    }
}

void AddNodeChecks()
{
    ContentChecks::Add("nodes", [](ContentInspection& content) {
        content.ForEach<Component>([&](Component& component) {
            CheckComponent(content, component);
            CheckRequired(content, component);
        });
    });
}

}
