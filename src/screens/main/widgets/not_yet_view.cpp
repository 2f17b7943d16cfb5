#include "screens/main/widgets/not_yet_view.h"

#include "app/meta/meta_facade.h"
#include "app/meta/meta_routes.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "ui/animated/animated_showing.h"
#include "ui/navigation/go_back_event_trigger.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using namespace Routes;
using namespace UI::Navigation;

// without a text the row is hidden
static void ShowRow(TextLabel& value, std::string_view text)
{
    value.Node().Parent()->SetActive(!text.empty());
    value.SetCaption(text);
}

static std::string Signed(std::int32_t points) { return (points > 0 ? "+" : "") + std::to_string(points); }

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
    if (!_isStandingIn)
        return;

    const bool hasNumbers = ShowNumbersOf(*route);
    _result->SetActive(hasNumbers);
    _notice->SetActive(!hasNumbers);
    (hasNumbers ? _resultIcon : _noticeIcon)->SetSprite(section->Icon);
}

bool NotYetView::ShowNumbersOf(const IUIRoute& route)
{
    auto* progress = dynamic_cast<const MetaMatchResultProgressRoute*>(&route);
    auto* reward = dynamic_cast<const MetaMatchRewardRoute*>(&route);
    if (!progress && !reward)
        return false;

    ShowRow(*_place, progress ? std::to_string(progress->Place) : "");
    ShowRow(*_kills, progress ? std::to_string(progress->Kills) : "");
    ShowRow(*_leaguePoints, Signed(progress ? progress->LeaguePoints : reward->LeaguePoints));
    ShowRow(*_lootPoints, Signed(progress ? progress->LootPoints : reward->LootPoints));
    return true;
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
        FIELD(_notice, .Required = true),
        FIELD(_noticeIcon, .Required = true),
        FIELD(_result, .Required = true),
        FIELD(_resultIcon, .Required = true),
        FIELD(_place, .Required = true),
        FIELD(_kills, .Required = true),
        FIELD(_leaguePoints, .Required = true),
        FIELD(_lootPoints, .Required = true),
    });
    type.Operations({OPERATION(Leave)});
}

}
