#pragma once

#include "core/bus/reactive_property.h"
#include "ui/routing/ui_route.h"

#include <optional>
#include <string>
#include <vector>

namespace Lib::Engine::UI::Routing
{

// none is of the same class as none
bool AreOfSameClass(const RoutePtr& a, const RoutePtr& b);

// Which screen is open, and the way back. Listeners run inside each change, and may make the next one.
class UIRouter
{
public:
    using Reason = std::optional<std::string>;

    // It may be none.
    explicit UIRouter(RoutePtr defaultRoute);

    // Tells nobody of a route that is no longer current.
    const Basis::IReadOnlyReactiveProperty<RoutePtr>& CurrentRoute() const { return _currentRoute; }

    // the current one before the latest change
    const RoutePtr& LastRoute() const { return _lastRoute; }

    // the oldest first
    const std::vector<RoutePtr>& History() const { return _history; }

    // Also to the current route. One of the default's class leaves only the route left in the history.
    void GoTo(RoutePtr route);

    // Without a history it is an error entry.
    void GoToPrevious(Reason reason);

    // Without a default it is an ArgumentNullError.
    void GoToDefault(Reason reason);

    void ResetHistory() { _history.clear(); }

private:
    class RouteProperty final : public Basis::IReadOnlyReactiveProperty<RoutePtr>
    {
    public:
        explicit RouteProperty(RoutePtr route) : _route(std::move(route)) {}

        RoutePtr Value() const override { return _route; }
        void SetValue(const RoutePtr& route);

        void Subscribe(const Listener& listener) const override { Follow(listener); }
        void SubscribeAndFire(const Listener& listener) const override;
        void Unsubscribe(const Listener& listener) const override;
        Delegate<void()> Follow(const Listener& listener) const override;

    private:
        RoutePtr _route;
        std::uint64_t _changes = 0;
        const std::shared_ptr<ListenerList> _listeners = std::make_shared<ListenerList>();
    };

    const RoutePtr _defaultRoute;
    RouteProperty _currentRoute;
    RoutePtr _lastRoute;
    std::vector<RoutePtr> _history;
};

// Where components find their router. Files write one with "$type".
class IUIRouterProvider
{
public:
    virtual ~IUIRouterProvider() = default;

    virtual UIRouter& GetRouter() const = 0;

    static void Describe(TypeBuilder<IUIRouterProvider>& type);
};

}
