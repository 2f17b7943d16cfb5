#pragma once

#include "engine/scene/scene_behaviour.h"
#include "ui/routing/ui_router.h"

namespace Lib::Engine
{

class Button;

}

// Components by which a file changes routes without code.

namespace Lib::Engine::UI::Routing
{

class UIRouteActivator : public SceneBehaviour, public IReasonHolder
{
public:
    // always with the same object
    void ActivateRoute();
    const RoutePtr& Route() const { return _route; }

    // the route's, if that keeps one
    std::optional<std::string> Reason() const override;
    void SetReason(std::optional<std::string> reason) override;

    static void Describe(TypeBuilder<UIRouteActivator>& type);

private:
    std::shared_ptr<IUIRouterProvider> _routerProvider;
    RoutePtr _route;
    bool _blockSameRouteNavigation = false; // while a route of that class is current
};

class UIRouteActivatorButton final : public UIRouteActivator
{
public:
    bool RouteEnabled = true;

    static void Describe(TypeBuilder<UIRouteActivatorButton>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override { _listening.Dispose(); }
    void OnButtonClick();

    Ref<Button> _button; // without one, that of its node
    Subscription _listening;
};

class UIRouteBack final : public SceneBehaviour, public IReasonHolder
{
public:
    void GoBack();
    void GoToDefault();

    std::optional<std::string> Reason() const override { return _reason; }
    void SetReason(std::optional<std::string> reason) override { _reason = std::move(reason); }

    static void Describe(TypeBuilder<UIRouteBack>& type);

private:
    void OnCreated() override;

    std::optional<std::string> _reason;
    std::shared_ptr<IUIRouterProvider> _routerProvider;
};

}
