/*
 * Brings a list of screens in line with one route. The route comes from the router while the
 * controller is on, or by a direct ApplyRoute, and is handed to the ViewDescs in turn; each
 * decides whether it fits, animates a change, gives its screen the route and passes a child route
 * on to a nested consumer. A screen may navigate or switch the controller off in the middle of
 * this, so the waiting route and the two flags steer the loop. Disabling unsubscribes and hides
 * all the views.
 */
#include "ui/routing/ui_route_view_controller.h"

#include "core/bus/reactive_property_extensions.h"
#include "engine/base/format.h"
#include "engine/base/type_name.h"
#include "ui/animated/animated_showing.h"
#include "ui/routing/register_route.h"

namespace Lib::Engine::UI::Routing
{

static std::string TextOf(const IUIRoute* route) { return route ? ShortTypeName(typeid(*route)) : "(null)"; }

void UIRouteViewController::ViewDesc::Init()
{
    // The lookups run once, at first use, so components that the node gains later are not noticed.
    if (std::exchange(_isInitialized, true))
        return;

    auto& node = *ViewSceneNode;
    _viewTypeInfo = ViewTypeInfo::Find(RouteTypeRef);
    // Without an entry for the class the screen can still be shown, but it gets no Init.
    if (_viewTypeInfo)
    {
        _view = _viewTypeInfo->FindView(node);
        _routeGenericValidator = _viewTypeInfo->FindValidator(node);
    }
    _routeValidator = node.FindComponent<IUIRouteViewValidator<>>();
    _childRouteConsumer = node.FindComponent<IUIRouteConsumer>();
    _animatedShowing = node.FindComponent<AnimatedElements::IAnimatedShowing>();
}

bool UIRouteViewController::ViewDesc::ShouldBeShown(const IUIRoute* route) const
{
    if (!route || !RouteTypeRef || typeid(*route) != *RouteTypeRef->Id)
        return false;
    // This has to follow the class check, as RouteValidate casts the route with static_cast. The
    // validator is found only by way of _viewTypeInfo, so that pointer is set here.
    if (_routeGenericValidator && !_viewTypeInfo->RouteValidate(*_routeGenericValidator, *route))
        return false;
    return !_routeValidator || _routeValidator->IsViewValidForRoute();
}

bool UIRouteViewController::ViewDesc::ShowIfNeeded(const IUIRoute* route)
{
    const bool isShown = ShouldBeShown(route);
    // An empty _isShown differs from both true and false, so the first route sets the animation
    // either way. After that just a change does: fitting, fitting, not fitting gives true,
    // nothing, false.
    if (std::exchange(_isShown, isShown) != isShown && _animatedShowing)
        _animatedShowing->AnimateIsShown(isShown);
    return isShown;
}

void UIRouteViewController::ViewDesc::ApplyRoute(const RoutePtr& route)
{
    if (!ViewSceneNode)
        return;
    Init();
    // A screen that is not shown gets neither Init nor a child route.
    if (!ShowIfNeeded(route.get()))
        return;

    // Comes after the showing, so that the screen is active before it gets its arguments. A
    // further route of the same class skips the animation but still arrives here.
    if (_view)
        _viewTypeInfo->ViewInit(*_view, route);
    // A null child is passed on as well; a nested controller then hides its screens.
    if (auto* parent = dynamic_cast<const IUIRouteParent*>(route.get()); parent && _childRouteConsumer)
        _childRouteConsumer->ApplyRoute(parent->ChildRoute());
}

void UIRouteViewController::ViewDesc::Hide()
{
    if (!ViewSceneNode)
        return;
    // Needed here too, since a view may be hidden before a route has ever reached it, and its
    // animation would not be known yet.
    Init();
    _isShown = false;
    if (_animatedShowing)
        _animatedShowing->SetIsShown(false);
}

void UIRouteViewController::ViewDesc::Describe(TypeBuilder<ViewDesc>& type)
{
    type.Define({FIELD(RouteTypeRef), FIELD(ViewSceneNode)});
}

void UIRouteViewController::ApplyRoute(const RoutePtr& route)
{
    // Stored ahead of the check, so that a call from inside a screen leaves its route for the
    // outer loop and returns at once.
    _nextRouteToApply = route;
    if (_isApplyingRoute)
        return;

    struct Application
    {
        UIRouteViewController& Controller;
        // Runs on an error too. If the flag stayed set, later routes would be stored but not
        // applied.
        ~Application()
        {
            Controller._isApplyingRoute = false;
            Controller._nextRouteToApply.reset();
        }
    } application{*this};

    _isApplyingRoute = true;
    // An optional around a pointer tells two things apart: empty means that nothing waits, while a
    // held null is a route to apply, which hides the screens.
    for (int depth = 1; _nextRouteToApply; ++depth)
    {
        const auto next = *std::exchange(_nextRouteToApply, std::nullopt);
        // Ten passes are applied; an eleventh throws before it touches a view.
        if (depth > MAX_APPLY_ROUTE_DEPTH)
            throw InvalidOperationError(Format("Circular routing detected! Last route: {0}", TextOf(next.get())));
        ApplyToViews(next);
    }
}

void UIRouteViewController::ApplyToViews(const RoutePtr& route)
{
    _currentRoute = route;
    // Cleared for this pass, so that a true value after a view's turn means that OnDisabled ran
    // during it.
    _wasDisabled = false;
    for (auto& view : _routeViewSettings)
    {
        view.ApplyRoute(route);
        // all are hidden now, and are to stay so
        if (_wasDisabled)
            return;
    }
}

std::string UIRouteViewController::CurrentRoute() const { return TextOf(_currentRoute.get()); }

void UIRouteViewController::OnEnabled()
{
    if (_routerProvider)
        SubscribeAndFireWith(_routerProvider->GetRouter().CurrentRoute(),
                             {this, &UIRouteViewController::OnRouteChanged}, _unsubscriber);
}

void UIRouteViewController::OnRouteChanged(const RoutePtr& route)
{
    // an earlier listener may have switched it off
    if (IsOn())
        ApplyRoute(route);
}

void UIRouteViewController::OnDisabled()
{
    _unsubscriber.UnsubscribeAll();
    // A screen may have caused this in the middle of a pass. The flag stops that pass and the
    // reset ends the loop in ApplyRoute; otherwise screens could be shown again after the hiding
    // below.
    _wasDisabled = true;
    _nextRouteToApply.reset();
    for (auto& view : _routeViewSettings)
        view.Hide();
}

void UIRouteViewController::Describe(TypeBuilder<UIRouteViewController>& type)
{
    type.Define<SceneBehaviour>({FIELD(_routerProvider), FIELD(_routeViewSettings), PROPERTY(CurrentRoute)});
}

}
