#include "screens/main/matching/main_meta_presenter.h"

#include "app/client/client_app.h"
#include "app/meta/meta_routes.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "meta/matching/matching_messages.h"
#include "screens/meta_access.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views
{

using Statistics::Client::ScreenNames;

void MainMetaPresenter::Init(const std::shared_ptr<Routes::MetaMainRoute>& route)
{
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::MAIN);
    if (route->StartBattle && std::exchange(_queuedRoute, route) != route)
        PublishMessage<Mechanic::Matching::Messages::EnqueueUserToMatchMessage>();
}

void MainMetaPresenter::Describe(TypeBuilder<MainMetaPresenter>& type) { type.Define<SceneBehaviour>({}); }

}
