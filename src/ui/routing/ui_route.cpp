/*
 * Describes the two route interfaces and walks from a route down to its innermost child.
 */
#include "ui/routing/ui_route.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine::UI::Routing
{

void IUIRoute::Describe(TypeBuilder<IUIRoute>& type) { type.Define({}); }
void IUIRouteParent::Describe(TypeBuilder<IUIRouteParent>& type) { type.Define<IUIRoute>({}); }

RoutePtr UIRouteExtensions::GetLeafRoute(RoutePtr route)
{
    // The loop ends at a route that is no parent, or at null, since dynamic_cast turns null into
    // null; a parent without a child therefore yields null.
    while (auto* parent = dynamic_cast<IUIRouteParent*>(route.get()))
        route = parent->ChildRoute();
    return route;
}

}
