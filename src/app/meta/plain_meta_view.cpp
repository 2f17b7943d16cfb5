#include "app/meta/plain_meta_view.h"

#include "app/client/async_resource_state.h"
#include "app/client/client_app.h"
#include "app/meta/meta_facade.h"
#include "app/meta/meta_routes.h"
#include "config/app_settings/player_settings.h"
#include "engine/base/numbers.h"
#include "engine/base/type_name.h"
#include "engine/ui/text_label.h"
#include "meta/a_meta_service.h"
#include "meta/matching/matching_messages.h"
#include "meta/states/currency_state.h"
#include "meta/states/player_profile_state.h"

namespace App::Client::Meta
{

using namespace Lib::Engine;
using namespace Mechanic::Matching::Messages;
using Mechanic::Matching::Model::MatchingState;
using Mechanic::Meta::Publish;

void PlainMetaView::Register(const std::string& startClass)
{
    Publish(Settings::RegisterPlayerData{startClass, "Newcomer", true,
                                         Mechanic::Profile::Model::CharacterProfile::Empty().PlayerType});
}

void PlainMetaView::Battle() { Publish(EnqueueUserToMatchMessage()); }
void PlainMetaView::Cancel() { Publish(DequeueUserFromMatchingMessage()); }
void PlainMetaView::Continue() { MetaFacade::Current().Router.GoToDefault({}); }

void PlainMetaView::OnStarted()
{
    auto& facade = MetaFacade::Current();
    auto redraw = [self = Ref<PlainMetaView>(this)](auto&) {
        if (self)
            self->Draw();
    };
    facade.GetStateProperty<States::PlayerProfileState>().Subscribe(redraw);
    facade.GetStateProperty<States::CurrencyState>().Subscribe(redraw);
    facade.GetStateProperty<States::MatchingInfoState>().Subscribe(redraw);
    facade.Router.CurrentRoute().SubscribeAndFire({this, &PlainMetaView::OnRoute});
}

void PlainMetaView::OnUpdate()
{
    const auto download = ClientApp::Instance().GetStateProperty<Shared::States::AsyncResourceState>().Value();
    const int percent = TruncTo<int>(download->BattleLoadHandle.PercentComplete() * 100);
    if (std::exchange(_downloadedPercent, percent) != percent)
        Draw();
}

void PlainMetaView::OnRoute(const Routes::RoutePtr& route)
{
    Draw();
    if (auto* main = dynamic_cast<Routes::MetaMainRoute*>(route.get()); main && main->StartBattle)
        Battle();
}

void PlainMetaView::Draw()
{
    auto* facade = MetaFacade::Find();
    if (!facade)
        return;

    const auto route = facade->Router.CurrentRoute().Value();
    const auto& shown = *route;
    const auto& kind = typeid(shown);
    const bool isMain = kind == typeid(Routes::MetaMainRoute);
    const bool isNewcomer = kind == typeid(Routes::MetaStartClassesRoute);
    const auto queue = facade->GetStateProperty<States::MatchingInfoState>().Value()->State;
    const bool isQueued = queue == MatchingState::WaitingForBattle || queue == MatchingState::RequestedMatching;

    _classes->SetActive(isNewcomer);
    _battle->SetActive(isMain && !isQueued);
    _cancel->SetActive(isMain && isQueued);
    _continue->SetActive(!isMain && !isNewcomer && kind != typeid(Routes::MetaLoadingRoute));
    if (!isMain)
        return _text->SetCaption(ShortTypeName(kind));

    const auto profile = facade->GetStateProperty<States::PlayerProfileState>().Value()->Profile;
    const auto money = facade->GetStateProperty<States::CurrencyState>().Value()->PlayerCurrencies;
    _text->SetCaption(Format("{0}\n{1} gold, {2} crystals\nDownloaded: {3} %\n{4}", profile ? profile->Name : "",
                             money.SoftCurrency, money.HardCurrency, _downloadedPercent, queue));
}

void PlainMetaView::Describe(TypeBuilder<PlainMetaView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_text), FIELD(_classes), FIELD(_battle), FIELD(_cancel), FIELD(_continue)});
    type.Operations({OPERATION(Register), OPERATION(Battle), OPERATION(Cancel), OPERATION(Continue)});
}

}
