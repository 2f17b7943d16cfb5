#include "screens/main/view_utils.h"

#include "app/client/client_app.h"
#include "app/meta/meta_facade.h"
#include "app/meta/meta_routes.h"
#include "core/bus/reactive_bridge_extensions.h"
#include "engine/loop/streams/first_value.h"
#include "engine/scene/scene_search.h"
#include "screens/main/matching/matching_panel_presenter.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using Routes::RoutePtr;

Stream<RoutePtr> ViewUtils::ReturnToMetaMainObservable()
{
    return ToObservable(MetaFacade::Current().Router.CurrentRoute()).First([](const RoutePtr& route) {
        return dynamic_cast<Routes::MetaMainRoute*>(route.get()) != nullptr;
    });
}

Task<> ViewUtils::ReturnToMetaMainTask() { co_await FirstValue(ReturnToMetaMainObservable()); }

Fiber ViewUtils::ReturnToMetaMainEnumerator()
{
    co_await Until([] { return IsCurrentRoute<Routes::MetaMainRoute>(); });
}

bool ViewUtils::MayLeadOn()
{
    return ClientApp::Instance().PendingFacade() || MetaFacade::Current().MayLeadToRewards();
}

bool ViewUtils::SeeksBattle()
{
    const auto panel = FindFirst<MatchingPanelPresenter>();
    return panel && !panel->IsInLobby();
}

bool ViewUtils::IsCurrentRoute(const std::type_info& type)
{
    auto* facade = MetaFacade::Find();
    auto* route = facade ? facade->Router.CurrentRoute().Value().get() : nullptr;
    return route && typeid(*route) == type;
}

}
