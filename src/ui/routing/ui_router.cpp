/*
 * Keeps the open screen's route and a stack of earlier ones, and tells listeners of each change.
 * GoTo pushes the current route before it sets the new one, GoToPrevious pops one back, and
 * GoToDefault goes through GoTo. The history and the last route are up to date before SetValue
 * runs the listeners, because a listener may read them, navigate again or destroy the router.
 */
#include "ui/routing/ui_router.h"

#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"

namespace Lib::Engine::UI::Routing
{

static void GiveReason(const RoutePtr& route, UIRouter::Reason reason)
{
    if (auto* holder = dynamic_cast<IReasonHolder*>(route.get()))
        holder->SetReason(std::move(reason));
}

bool AreOfSameClass(const RoutePtr& a, const RoutePtr& b)
{
    auto* first = a.get();
    auto* second = b.get();
    return first && second ? typeid(*first) == typeid(*second) : first == second;
}

UIRouter::UIRouter(RoutePtr defaultRoute) : _defaultRoute(defaultRoute), _currentRoute(std::move(defaultRoute)) {}

void UIRouter::GoTo(RoutePtr route)
{
    // With default A, history [A, B] and C open, going to a new A clears the history and then
    // pushes C, which leaves [C].
    if (AreOfSameClass(route, _defaultRoute))
        _history.clear();
    _lastRoute = _currentRoute.Value();
    _history.push_back(_lastRoute);
    _currentRoute.SetValue(route);
}

void UIRouter::GoToPrevious(Reason reason)
{
    if (_history.empty())
        return Logging::DebugLogger::LogError(
            "There is no previous screen, but trying to return to a previous screen!");

    _lastRoute = _currentRoute.Value();
    const auto route = std::move(_history.back());
    _history.pop_back();
    GiveReason(route, std::move(reason));
    _currentRoute.SetValue(route);
}

void UIRouter::GoToDefault(Reason reason)
{
    if (!_defaultRoute)
        throw ArgumentNullError("_defaultRoute", "No default route was set!");
    GiveReason(_defaultRoute, std::move(reason));
    GoTo(_defaultRoute);
}

void UIRouter::RouteProperty::SetValue(const RoutePtr& route)
{
    _route = route;
    // If this is change 5 and a listener calls GoTo, the nested call makes it 6 and tells the
    // listeners itself. The loop below then stops, or the rest would hear the older route after
    // the newer one.
    const auto change = ++_changes;
    // The handle is asked before _changes is read, since the property may no longer exist after a
    // listener has run.
    const auto self = Handle();
    const auto listeners = _listeners->Current();
    if (!listeners)
        return;

    for (auto& listener : *listeners)
    {
        static_cast<const Listener::Target&>(*listener.Target).Invoke(route);
        // it has ended the router, or has gone on to a route that all have heard of by now
        if (!self.Find() || _changes != change)
            return;
    }
}

void UIRouter::RouteProperty::SubscribeAndFire(const Listener& listener) const
{
    Subscribe(listener);
    if (listener)
        listener(Value());
}

void UIRouter::RouteProperty::Unsubscribe(const Listener& listener) const
{
    if (listener)
        _listeners->Remove(*listener.GetTarget());
}

Delegate<void()> UIRouter::RouteProperty::Follow(const Listener& listener) const
{
    auto subscription = listener ? Subscription(_listeners, _listeners->Add(listener.GetTarget())) : Subscription();
    return [subscription]() mutable { subscription.Dispose(); };
}

void IUIRouterProvider::Describe(TypeBuilder<IUIRouterProvider>& type) { type.Define({}); }

}
