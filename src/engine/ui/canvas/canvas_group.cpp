#include "engine/ui/canvas/canvas_group.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/behaviour_calls.h"
#include "engine/ui/canvas/enabled_parts.h"

namespace Lib::Engine
{

static void TellBelow(SceneNode& node)
{
    CallBehaviours<ICanvasGroupListener>(node, [](ICanvasGroupListener& listener) { listener.OnCanvasGroupChanged(); });
    for (int i = 0; i < node.ChildCount(); ++i)
        if (node.Child(i).IsActive())
            TellBelow(node.Child(i));
}

void CanvasGroup::SetInteractable(bool isInteractable)
{
    _isInteractable = isInteractable;
    TellListeners();
}

bool CanvasGroup::AllowsInteraction(const SceneNode& node)
{
    bool allows = true;
    for (auto* at = &node; at && allows; at = at->Parent().Get())
        ForEachEnabled<CanvasGroup>(*at, [&](CanvasGroup& group) { allows &= group._isInteractable; });
    return allows;
}

bool CanvasGroup::GreysControls(const SceneNode& node)
{
    bool greys = false;
    for (auto* at = &node; at && !greys; at = at->Parent().Get())
        ForEachEnabled<CanvasGroup>(
            *at, [&](CanvasGroup& group) { greys |= !group._isInteractable && group._greysControls; });
    return greys;
}

void CanvasGroup::SetGreysControls(bool greysControls)
{
    if (std::exchange(_greysControls, greysControls) != greysControls && _forbids)
        TellBelow(Node());
}

void CanvasGroup::TellListeners()
{
    const bool forbids = IsOn() && !_isInteractable;
    if (std::exchange(_forbids, forbids) != forbids)
        TellBelow(Node());
}

void CanvasGroup::Describe(TypeBuilder<CanvasGroup>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_alpha, .Json = "Alpha"),
        FIELD(_isInteractable, .Json = "IsInteractable"),
        FIELD(_blocksHits, .Json = "BlocksHits"),
        FIELD(_greysControls, .Json = "GreysControls"),
    });
    type.Operations({OPERATION(SetAlpha), OPERATION(SetInteractable), OPERATION(SetBlocksHits)});
    type.AfterLoad<&CanvasGroup::TellListeners>();
}

}
