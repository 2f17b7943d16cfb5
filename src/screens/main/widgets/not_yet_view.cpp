#include "screens/main/widgets/not_yet_view.h"

#include "app/meta/meta_facade.h"
#include "app/meta/meta_routes.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/graphics/image.h"
#include "ui/animated/animated_showing.h"
#include "ui/navigation/go_back_event_trigger.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using namespace Routes;
using namespace UI::Navigation;

void NotYetView::OnEnabled()
{
    _unsubscriber.Add(GoBackEventTrigger::Instance().Register(UILayerEnum::Screen, *this));
    SubscribeAndFireWith(MetaFacade::Current().Router.CurrentRoute(), {this, &NotYetView::OnRouteChanged},
                         _unsubscriber);
}

void NotYetView::OnRouteChanged(const RoutePtr& route)
{
    const auto section = std::ranges::find_if(
        _sections, [current = route.get()](auto& each) { return current && typeid(*current) == *each.Route->Id; });
    _isStandingIn = section != _sections.end();
    _screen->AnimateIsShown(_isStandingIn);
    if (_isStandingIn)
        _noticeIcon->SetSprite(section->Icon);
}

void NotYetView::Leave() { MetaFacade::Current().Router.GoToDefault({}); }

void NotYetView::GoBack(GoBackEventData& eventData)
{
    if (!_isStandingIn)
        return;

    eventData.StopPropogation();
    Leave();
}

void NotYetView::Section::Describe(TypeBuilder<Section>& type)
{
    type.Define({FIELD(Route), FIELD(Icon, .Required = true)});
}

void NotYetView::Describe(TypeBuilder<NotYetView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_sections),
        FIELD(_screen, .Required = true),
        FIELD(_noticeIcon, .Required = true),
    });
    type.Operations({OPERATION(Leave)});
}

}
