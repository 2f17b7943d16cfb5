#pragma once

#include "core/bus/unsubscriber.h"
#include "engine/describe/class_info.h"
#include "engine/scene/scene_behaviour.h"
#include "ui/routing/ui_router.h"

namespace Lib::Engine::UI::AnimatedElements
{

class IAnimatedShowing;

}

namespace Lib::Engine::UI::Routing
{

struct ViewTypeInfo;

// Shows the screen of the current route and hides the others. Without a provider it gets its routes from outside: on a
// screen's own node, the children of that screen's routes.
//
// Screens are authored inactive; else each is created and enabled once when the scene starts.
class UIRouteViewController final : public SceneBehaviour, public IUIRouteConsumer
{
public:
    static constexpr int MAX_APPLY_ROUTE_DEPTH = 10;

    class ViewDesc
    {
    public:
        const ClassInfo* RouteTypeRef = nullptr; // routes of its subclasses are not meant
        Ref<SceneNode> ViewSceneNode;

        void ApplyRoute(const RoutePtr& route);
        void Hide();

        static void Describe(TypeBuilder<ViewDesc>& type);

    private:
        void Init();
        bool ShouldBeShown(const IUIRoute* route) const;
        bool ShowIfNeeded(const IUIRoute* route);

        bool _isInitialized = false;
        const ViewTypeInfo* _viewTypeInfo = nullptr;
        Ref<Component> _view;
        Ref<Component> _routeGenericValidator;
        Ref<IUIRouteViewValidator<>> _routeValidator;
        Ref<IUIRouteConsumer> _childRouteConsumer;
        Ref<AnimatedElements::IAnimatedShowing> _animatedShowing;
        std::optional<bool> _isShown;
    };

    // Of the routes that arrive meanwhile, the last is applied afterwards; if this one fails, it is dropped. Screens
    // that send each other round in a circle are an InvalidOperationError.
    void ApplyRoute(const RoutePtr& route) override;

    // its class's name, or "(null)"
    std::string CurrentRoute() const;

    const std::vector<ViewDesc>& Views() const { return _routeViewSettings; }

    static void Describe(TypeBuilder<UIRouteViewController>& type);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnRouteChanged(const RoutePtr& route);
    void ApplyToViews(const RoutePtr& route);

    std::shared_ptr<IUIRouterProvider> _routerProvider;
    std::vector<ViewDesc> _routeViewSettings;

    RoutePtr _currentRoute;
    std::optional<RoutePtr> _nextRouteToApply;
    bool _isApplyingRoute = false;
    bool _wasDisabled = false; // during this application
    Basis::Unsubscriber _unsubscriber;
};

}
