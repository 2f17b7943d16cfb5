#pragma once

#include "engine/scene/scene_node.h"
#include "ui/routing/ui_route.h"

namespace Lib::Engine::UI::Routing
{

// How the screens of one route class are found and called.
struct ViewTypeInfo
{
    Ref<Component> (*FindView)(const SceneNode& node);
    void (*ViewInit)(Component& view, const RoutePtr& route);
    Ref<Component> (*FindValidator)(const SceneNode& node);
    bool (*RouteValidate)(Component& validator, const IUIRoute& route);

    // none for a class that is not registered as a route
    static const ViewTypeInfo* Find(const ClassInfo* routeType);
    static void Add(const ClassInfo& routeType, const ViewTypeInfo& info);
};

// For route classes, in place of types.Add.
template <std::derived_from<IUIRoute> TRoute>
void RegisterRoute(TypeTable& types)
{
    using View = IUIRouteView<TRoute>;
    using Validator = IUIRouteViewValidator<TRoute>;

    types.Add<TRoute>();
    ViewTypeInfo::Add(
        TypeOf<TRoute>(),
        {
            [](const SceneNode& node) { return node.FindComponent<View>().template As<Component>(); },
            [](Component& view, const RoutePtr& route) {
                PartOf<View>(view)->Init(std::static_pointer_cast<TRoute>(route));
            },
            [](const SceneNode& node) { return node.FindComponent<Validator>().template As<Component>(); },
            [](Component& validator, const IUIRoute& route) {
                return PartOf<Validator>(validator)->IsViewValidForRoute(static_cast<const TRoute&>(route));
            },
        });
}

}
