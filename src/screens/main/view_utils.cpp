#include "screens/main/view_utils.h"

#include "app/client/client_app.h"
#include "app/meta/meta_facade.h"
#include "app/meta/meta_routes.h"
#include "core/bus/reactive_bridge_extensions.h"
#include "engine/loop/streams/first_value.h"
#include "meta/states/matching_info_state.h"
#include "meta/states/squad_state.h"
#include "screens/meta_access.h"
#include "screens/social/guide/tutorial_view.h"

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
    using Mechanic::Friends::Model::SquadStatus;
    using enum Mechanic::Matching::Model::MatchingState;

    // he is led to his battle, also to that of his squad
    const auto state = StateOf<States::MatchingInfoState>().Value()->State;
    if (state == InActiveBattle)
        return true;

    if (const auto squad = StateOf<States::SquadState>().Value())
    {
        const auto self =
            std::ranges::find(squad->Members, ClientApp::Instance().ProfileGuid(), &States::SquadMemberState::Uuid);
        if (self != squad->Members.end())
            return self->StatusInSquad != SquadStatus::NotReady || MetaFacade::Current().IsUpdatingSquadStatus();
    }

    // after a failed order the server still has to tell whether he is queued
    return state != None && state != ReadyToMatching && state != NoAvailableServers && state != FatalError;
}

bool ViewUtils::MayInterrupt() { return !MayLeadOn() && !SeeksBattle() && !TutorialView::IsAnyShown(); }

bool ViewUtils::IsCurrentRoute(const std::type_info& type)
{
    auto* facade = MetaFacade::Find();
    auto* route = facade ? facade->Router.CurrentRoute().Value().get() : nullptr;
    return route && typeid(*route) == type;
}

}
