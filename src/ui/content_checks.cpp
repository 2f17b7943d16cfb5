/*
 * Looks through loaded content for UI set up in a way that would fail at run time, and reports
 * each finding with the object, the field, what was expected and what was found.
 * AddFrameworkChecks registers one function that runs the checks in turn over animations,
 * references, route views, sprite selectors and window blueprints. The reference check walks the
 * fields of every component by their type descriptions, while the others ask the objects directly.
 */
#include "ui/content_checks.h"

#include "engine/assets/content_checks.h"
#include "engine/base/format.h"
#include "ui/animated/animated_showing.h"
#include "ui/routing/register_route.h"
#include "ui/routing/ui_route_view_controller.h"
#include "ui/views/int_views.h"

namespace Lib::Engine::UI
{

namespace
{

using AnimatedElements::AnimatedShowing;

void CheckAnimation(ContentInspection& content, AnimatedShowing& showing)
{
    // An empty text means that nothing is lacking. A showing with no animation at all is reported
    // in the same way.
    const auto lacks = showing.Animation() ? showing.Animation()->Lacks(showing.Node()) : "an animation";
    if (!lacks.empty())
        content.Report(showing, "_animation", std::string(lacks), "none");
}

// Looks through records and lists of them.
void CheckTargets(ContentInspection& content, Component& component, const Field& member, void* value,
                  const TypeInfo& type)
{
    // Elements are reached by their size in bytes, as their type is known only at run time. A list
    // of plain elements skips this and ends at the test for a class below.
    if (type.Kind == TypeKind::List && !IsPlain(type.Element->Kind))
    {
        std::size_t count = 0;
        auto* elements = static_cast<char*>(type.List->Elements(value, count));
        for (std::size_t i = 0; i < count; ++i)
            CheckTargets(content, component, member, elements + i * type.Element->Size, *type.Element);
    }
    if (type.Kind != TypeKind::Class)
        return;

    // A reference is checked as a whole and its own fields are not entered. Empty targets are
    // passed over; only one that is set but cannot be reached is reported.
    if (auto* reference = static_cast<AInitializableRef*>(Cast({value, type.Class}, TypeOf<AInitializableRef>())))
    {
        for (auto& target : reference->WeakTargets())
            if (target && !reference->Reaches(*target))
                content.Report(component, member.FileName(), "a view for an " + type.Class->Name, target->Text());
        return;
    }
    // The member stays the component's own field however deep the walk goes, so a report about a
    // nested record names the field that contains it.
    for (auto& field : type.Class->Order)
        CheckTargets(content, component, member, static_cast<char*>(value) + field.Offset, *field.Row->Type);
}

void CheckReferences(ContentInspection& content, Component& component)
{
    // Offsets are added to the whole object's address, which can differ from that of its Component
    // base.
    const auto whole = component.Whole();
    for (auto& field : whole.Class->Order)
        CheckTargets(content, component, *field.Row, static_cast<char*>(whole.Object) + field.Offset, *field.Row->Type);
}

void CheckRouteViews(ContentInspection& content, Routing::UIRouteViewController& controller)
{
    for (int index = 0; auto& view : controller.Views())
    {
        // The index advances before the test for a node, so entries without one still count and
        // the reported number matches the place in the list.
        const auto member = Format("_routeViewSettings[{0}]", index++);
        if (!view.ViewSceneNode)
            continue;

        auto& node = *view.ViewSceneNode;
        auto* info = Routing::ViewTypeInfo::Find(view.RouteTypeRef);
        // An unregistered route class ends this chain, since without its info no view can be
        // looked up. A node with no route view at all passes; one is reported only if it has a
        // view but none for this class.
        if (!info)
            content.Report(controller, member, "a registered route class",
                           view.RouteTypeRef ? view.RouteTypeRef->Name : "none");
        else if (auto screen = node.FindComponent<Routing::IUIRouteView<>>(); screen && !info->FindView(node))
            content.Report(controller, member, "a view with Init for " + view.RouteTypeRef->Name,
                           screen.As<Object>()->Text());
        if (!node.FindComponent<AnimatedElements::IAnimatedShowing>())
            content.Report(controller, member, "an AnimatedShowing on " + node.Name(), "none");
    }
}

void CheckSpriteSelector(ContentInspection& content, View::IntToImageSpriteSelectorView& selector)
{
    // Three range sizes, for example, ask for five sprites.
    const auto ranges = selector.RangeSizes().size() + 2;
    if (selector.Sprites().size() != ranges)
        content.Report(selector, "_sprites", Format("{0} sprites", ranges), std::to_string(selector.Sprites().size()));
    // Equal neighbours pass, because is_sorted objects only to a size below the one before it.
    if (!std::ranges::is_sorted(selector.RangeSizes()))
        content.Report(selector, "_rangeSizes", "sizes that ascend", "another order");
}

// Views are the components called …View or …Presenter that are no binders. Pieces that windows share lie in subfolders.
bool IsWindowView(const Component& component)
{
    // The namespace test binds only to names that end in View; a Presenter counts wherever it is
    // declared.
    auto& type = *component.Whole().Class;
    return type.Name == "ModalManager" || type.Name.ends_with("Presenter") ||
           (type.Name.ends_with("View") && !type.FullName.starts_with("Lib.Engine.UI.View."));
}

void CheckWindows(ContentInspection& content)
{
    for (auto& file : content.Store().Files().Files())
    {
        // The folder must match exactly, so a file in Preloaded/UI/Modals/Parts is left out.
        const auto folder = std::string_view(file.Address).substr(0, file.Address.rfind('/'));
        if (folder != "Preloaded/UI/Modals" && folder != "Preloaded/UI/NonBlockingNotifications")
            continue;
        // Assets are skipped without being loaded, and a file that yields no node is passed over.
        // Only the root's own components are searched, so a view on a child does not count.
        auto* root = file.Kind == ContentKind::Asset ? nullptr : content.Store().Load<SceneNode>(file.Address);
        if (root && std::ranges::none_of(root->Components(), [](auto& part) { return IsWindowView(*part); }))
            content.Report(*root, "", "its view at the root", "none");
    }
}

}

void AddFrameworkChecks()
{
    ContentChecks::Add("framework", [](ContentInspection& content) {
        content.ForEach<AnimatedShowing>([&](auto& showing) { CheckAnimation(content, showing); });
        content.ForEach<Component>([&](auto& component) { CheckReferences(content, component); });
        content.ForEach<Routing::UIRouteViewController>([&](auto& views) { CheckRouteViews(content, views); });
        content.ForEach<View::IntToImageSpriteSelectorView>([&](auto& view) { CheckSpriteSelector(content, view); });
        CheckWindows(content);
    });
}

}
