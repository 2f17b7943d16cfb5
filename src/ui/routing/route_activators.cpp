/*
 * Turns clicks and authored calls into navigation. UIRouteActivator sends its stored route to the
 * provider's router, its button variant does so on a click, and UIRouteBack asks for the previous
 * or the default route and gives a reason. Describe lists the navigating methods as operations
 * next to the fields.
 */
#include "ui/routing/route_activators.h"

#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/controls/button.h"

namespace Lib::Engine::UI::Routing
{

void UIRouteActivator::ActivateRoute()
{
    auto& router = Deref(_routerProvider).GetRouter();
    // The comparison looks at the class and not at the arguments: with the flag on, a route to
    // another item is held back too if it has the current route's class.
    if (!_blockSameRouteNavigation || !AreOfSameClass(router.CurrentRoute().Value(), _route))
        router.GoTo(_route);
}

std::optional<std::string> UIRouteActivator::Reason() const
{
    // Not every route keeps a reason, so this is asked at run time. A null route gives a null
    // holder and thus no reason.
    auto* holder = dynamic_cast<const IReasonHolder*>(_route.get());
    return holder ? holder->Reason() : std::nullopt;
}

void UIRouteActivator::SetReason(std::optional<std::string> reason)
{
    // For a route that keeps no reason the text is dropped without an error.
    if (auto* holder = dynamic_cast<IReasonHolder*>(_route.get()))
        holder->SetReason(std::move(reason));
}

void UIRouteActivator::Describe(TypeBuilder<UIRouteActivator>& type)
{
    type.Define<SceneBehaviour>({FIELD(_routerProvider), FIELD(_route), FIELD(_blockSameRouteNavigation)});
    type.Operations({OPERATION(ActivateRoute)});
}

void UIRouteActivatorButton::OnEnabled()
{
    if (!_button)
        _button = Node().FindComponent<Button>();
    // Subscribed at each enabling and disposed in OnDisabled, so that a click counts once however
    // often the node goes off and on.
    _listening = _button->OnClick().Add({this, &UIRouteActivatorButton::OnButtonClick});
}

void UIRouteActivatorButton::OnButtonClick()
{
    // The flag holds back clicks alone; a direct call of ActivateRoute still navigates.
    if (RouteEnabled)
        ActivateRoute();
}

void UIRouteActivatorButton::Describe(TypeBuilder<UIRouteActivatorButton>& type)
{
    type.Define<UIRouteActivator>({FIELD(_button)});
}

void UIRouteBack::GoBack() { Deref(_routerProvider).GetRouter().GoToPrevious(_reason); }
void UIRouteBack::GoToDefault() { Deref(_routerProvider).GetRouter().GoToDefault(_reason); }

void UIRouteBack::OnCreated()
{
    // An authored reason wins. Without one, a Name() of Close gives RouteBack_Close.
    if (!_reason || _reason->empty())
        _reason = "RouteBack_" + Name();
}

void UIRouteBack::Describe(TypeBuilder<UIRouteBack>& type)
{
    type.Define<SceneBehaviour>({FIELD(_reason), FIELD(_routerProvider)});
    type.Operations({OPERATION(GoBack), OPERATION(GoToDefault)});
}

}
