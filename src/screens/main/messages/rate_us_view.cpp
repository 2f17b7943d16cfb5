#include "screens/main/messages/rate_us_view.h"

#include "app/client/client_app.h"
#include "app/meta/meta_facade.h"
#include "app/meta/meta_routes.h"
#include "config/app_settings/build_values.h"
#include "config/game_config/game_config.h"
#include "config/meta/rate_us_config.h"
#include "config/meta/screen_names.h"
#include "core/bus/reactive_bridge_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/device/device.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine_support/scene/scene_behaviour_extensions.h"
#include "screens/main/view_utils.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "ui/navigation/go_back_event_trigger.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using namespace UI::Navigation;
using Lib::Basis::AddListenerWith;
using Statistics::Client::ScreenNames;

static bool IsOpen() { return ViewUtils::IsCurrentRoute<Routes::MetaRateUsRoute>(); }

static void GoToPrevious() { MetaFacade::Current().Router.GoToPrevious({}); }

void StarButton::SetState(bool isFilled)
{
    _star->SetActive(isFilled);
    _starEmpty->SetActive(!isFilled);
}

void RateUsView::OnEnabled()
{
    AddListenerWith(_closeButton->OnClick(), {this, &RateUsView::Hide}, _unsubscriber);
    AddListenerWith(_reviewSendButton->OnClick(), {this, &RateUsView::Hide}, _unsubscriber);
    _unsubscriber.Add(GoBackEventTrigger::Instance().Register(UILayerEnum::Screen, *this));
    _canvasGroup->SetInteractable(true);
    _reviewPopup->SetActive(false);
}

void RateUsView::Init(const std::shared_ptr<Routes::MetaRateUsRoute>&)
{
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::RATE_US);
}

void RateUsView::RateUs(int stars)
{
    ClientApp::Instance().ClientStatistics().RateApp(stars);
    _canvasGroup->SetInteractable(false);
    RestartFiber(*this, _answer, AnswerRating(stars));
}

Fiber RateUsView::AnswerRating(int stars)
{
    co_await SetStars(stars);
    if (!IsOpen())
        co_return;

    if (!ClientApp::Instance().FeatureSwitcher().RateUsMotivatedEnabled() ||
        Mechanic::Meta::CurrentConfig().RateUsConfig->IsHighRated(stars))
        co_return GoToStore();

    _canvasGroup->SetInteractable(true);
    _reviewPopup->SetActive(true);
}

Fiber RateUsView::SetStars(int stars)
{
    if (stars <= 0)
        co_return;

    for (int i = 0; auto& star : _stars)
        star->SetState(i++ < stars);
    co_await Seconds(1);
}

void RateUsView::Hide()
{
    ClientApp::Instance().ClientStatistics().RateApp(0);
    GoToPrevious();
}

void RateUsView::GoToStore()
{
    GoToPrevious();
    if (auto* page = App::Settings::BuildValues::StorePage; *page)
        Device::OpenAddress(page);
}

void RateUsView::GoBack(GoBackEventData& eventData)
{
    if (!IsOpen())
        return;

    eventData.StopPropogation();
    if (_closeButton->TakesInput())
        Hide();
}

void StarButton::Describe(TypeBuilder<StarButton>& type)
{
    type.Define<SceneBehaviour>({FIELD(_star, .Required = true), FIELD(_starEmpty, .Required = true)});
}

void RateUsView::Describe(TypeBuilder<RateUsView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_canvasGroup, .Required = true),
        FIELD(_stars, .Required = true),
        FIELD(_closeButton, .Required = true),
        FIELD(_reviewSendButton, .Required = true),
        FIELD(_reviewPopup, .Required = true),
    });
    type.Operations({OPERATION(RateUs)});
}

}
