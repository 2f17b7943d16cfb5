#pragma once

#include "engine/describe/forward.h"
#include "telemetry/client/i_reason_holder.h"
#include "ui/views/i_initializable.h"

#include <memory>

namespace Lib::Engine::UI::Routing
{

// Names a screen and carries its arguments. Route classes are described, and added by RegisterRoute.
class IUIRoute
{
public:
    virtual ~IUIRoute() = default;

    static void Describe(TypeBuilder<IUIRoute>& type);
};

using RoutePtr = std::shared_ptr<IUIRoute>;

// Chooses a part of its screen, as a tab, by another route.
class IUIRouteParent : public IUIRoute
{
public:
    virtual RoutePtr ChildRoute() const = 0;

    static void Describe(TypeBuilder<IUIRouteParent>& type);
};

class IUIRouteConsumer
{
public:
    virtual void ApplyRoute(const RoutePtr& route) = 0;

protected:
    ~IUIRouteConsumer() = default;
};

template <class TRoute = void>
class IUIRouteView;

// any screen
template <>
class IUIRouteView<>
{
protected:
    virtual ~IUIRouteView() = default;
};

// The screen for routes of one class. It is activated and enabled, then gets Init, and starts after that; each further
// route of the class is another Init.
template <class TRoute>
class IUIRouteView : public IUIRouteView<>, public IInitializable<std::shared_ptr<TRoute>>
{};

// On a screen's node, these can forbid its showing: with a look at the route, or as IUIRouteViewValidator<> without.
template <class TRoute = void>
class IUIRouteViewValidator
{
public:
    virtual bool IsViewValidForRoute(const TRoute& route) = 0;

protected:
    ~IUIRouteViewValidator() = default;
};

template <>
class IUIRouteViewValidator<>
{
public:
    virtual bool IsViewValidForRoute() = 0;

protected:
    ~IUIRouteViewValidator() = default;
};

struct UIRouteExtensions
{
    // the innermost child; none where a parent has none
    static RoutePtr GetLeafRoute(RoutePtr route);
};

}
