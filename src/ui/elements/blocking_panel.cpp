#include "ui/elements/blocking_panel.h"

#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/graphics/image.h"

namespace Lib::Engine::UI::Elements
{

using Logging::DebugLogger;

void BlockingPanel::ShowOnly(Ref<SceneNode> frontObject, bool ignoreOverrideSorting)
{
    if (_frontObject)
        Hide();
    Node().SetActive(true);

    auto& image = *Node().FindComponent<Image>();
    auto color = image.GetColor();
    _transparency = _transparency.value_or(color.A);
    color.A = Darkened ? *_transparency : 0;
    image.SetColor(color);

    _frontObject = frontObject;
    if (frontObject)
        Lift(*frontObject, ignoreOverrideSorting);
}

// A canvas that doesn't sort itself is drawn with the one above it, as inside a window.
int BlockingPanel::SortingOrder() const
{
    auto canvas = Node().FindComponent<Canvas>();
    while (!canvas->OverridesSorting && !canvas->IsRoot())
        canvas = canvas->Node().Parent()->FindComponentAbove<Canvas>();
    return canvas->SortingOrder;
}

void BlockingPanel::Lift(SceneNode& node, bool ignoreOverrideSorting)
{
    auto canvas = node.FindComponent<Canvas>();
    _ownSorting.reset();
    if (canvas)
    {
        DebugLogger::LogError("Someone has already added canvas to " + node.Name(), node.Text());
        _ownSorting = Sorting{canvas->SortingOrder, canvas->OverridesSorting};
    }
    else
        canvas = node.AddComponent<Canvas>();

    _addedRaycaster = node.FindComponent<GraphicRaycaster>() ? nullptr : node.AddComponent<GraphicRaycaster>();
    canvas->OverridesSorting = !ignoreOverrideSorting;
    canvas->SortingOrder = SortingOrder() + 1;
}

void BlockingPanel::Hide()
{
    const Ref<BlockingPanel> self = this;
    if (auto handler = std::exchange(_handler, nullptr))
        handler->OnBlockingPanelHide();
    if (!self)
        return;
    RemoveObject();
    Node().SetActive(false);
}

// Destroys at once: the same node may be lifted again in this frame.
void BlockingPanel::RemoveObject()
{
    const auto node = std::exchange(_frontObject, nullptr);
    if (!node)
        return;
    const auto canvas = node->FindComponent<Canvas>();
    if (!canvas)
        return DebugLogger::LogError("Someone has already removed canvas from " + node->Name());

    if (_addedRaycaster)
        DestroyNow(*_addedRaycaster);
    if (!_ownSorting)
        return DestroyNow(*canvas);
    canvas->SortingOrder = _ownSorting->Order;
    canvas->OverridesSorting = _ownSorting->Overrides;
}

void BlockingPanel::Describe(TypeBuilder<BlockingPanel>& type)
{
    type.Define<SceneBehaviour>({});
    type.Operations({OPERATION(Hide), OPERATION(RemoveObject)});
    type.Needs<Canvas, Image>();
}

}
