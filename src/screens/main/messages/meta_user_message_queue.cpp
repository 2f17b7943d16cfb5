#include "screens/main/messages/meta_user_message_queue.h"
#include "screens/leagues/micro/micro_league_panel.h"

#include "app/client/client_app.h"
#include "app/meta/meta_facade.h"
#include "app/meta/meta_routes.h"
#include "config/game_config/game_config.h"
#include "config/meta/rate_us_config.h"
#include "core/bus/reactive_bridge_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "engine/loop/guard.h"
#include "engine/loop/streams/combine.h"
#include "engine/scene/scene_search.h"
#include "engine_support/scene/scene_behaviour_extensions.h"
#include "meta/leagues/league_messages.h"
#include "meta/states/battle_pass_state.h"
#include "meta/states/league_state.h"
#include "screens/main/messages/discord_popup_user_message.h"
#include "screens/main/view_utils.h"
#include "screens/meta_access.h"
#include "screens/social/squads/squad_invite_presenter.h"
#include "screens/store/battle_pass/battle_pass_user_messages.h"
#include "screens/store/offers/lootpoint_cap.h"
#include "screens/store/offers/offer_banners.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "ui/flying/flying_items_bucket.h"
#include "ui/modals/modal_manager.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using namespace Routes;
using Lib::Basis::ToObservable;

Fiber ShowRateUsViewIfNeededAsync()
{
    // also without the feature: the question forgets the rare item of the last loot box
    auto& app = ClientApp::Instance();
    auto& device = app.ClientStatistics().LocalStatistics;
    const auto trigger = CurrentConfig().RateUsConfig->IsConditionSucceed(device);
    if (trigger == Mechanic::Meta::Configs::RateUsTriggerStates::None || !app.FeatureSwitcher().RateUsEnabled())
        co_return;

    const auto screen = MetaFacade::Current().Router.CurrentRoute().Value();
    const auto timesShown = device.RateUsWindowShownCount();
    co_await Seconds(0.3);
    // The menus may have ended meanwhile. Who has gone on is asked when he is back, unless another screen has done so.
    co_await Until([screen] {
        auto* facade = MetaFacade::Find();
        return !facade || (AreOfSameClass(facade->Router.CurrentRoute().Value(), screen) && ViewUtils::MayInterrupt());
    });
    auto* facade = MetaFacade::Find();
    if (!facade || device.RateUsWindowShownCount() != timesShown)
        co_return;
    app.ClientStatistics().RateUsOpen(trigger);
    facade->Router.GoTo(std::make_shared<MetaRateUsRoute>());
}

// One that is left over from the last stay on the main screen runs once in this one.
void MetaUserMessageQueue::AddTask(MessageTask task)
{
    if (std::ranges::find(_taskQueue, task) == _taskQueue.end())
        _taskQueue.push_back(std::move(task));
}

void MetaUserMessageQueue::ScheduleFullTaskQueue()
{
    AddTask(&Offers::OfferBannerPresenter::TryShow);
    AddTask(&MicroLeagues::MicroLeaguePanelPresenter::TryShowPopups);
    AddTask(&ShowRateUsViewIfNeededAsync);
    AddTask(&LootpointCapReachedUserMessage::TryShow);
    AddTask(&BattlePass::AutoClaimLastSeasonRewardsUserMessage::TryShow);
    AddTask(&BattlePass::PurchaseScreenUserMessage::TryShow);
    AddTask(&DiscordPopupUserMessage::TryShow);
    AddTask(&Squads::SquadInvitePresenter::AllowPresentation);
}

void MetaUserMessageQueue::ScheduleShortTaskQueue()
{
    AddTask(&MicroLeagues::MicroLeaguePanelPresenter::TryShowPopups);
    AddTask(&BattlePass::AutoClaimLastSeasonRewardsUserMessage::TryShow);
}

void MetaUserMessageQueue::OnEnabled()
{
    ScheduleFullTaskQueue();

    _awaitsLeague = true; // its panel may have come before this
    HearMessage<Mechanic::League::Messages::RequestLeagueInfoMessage>([this](auto&) { _awaitsLeague = true; },
                                                                      _unsubscriber);
    Lib::Basis::SubscribeWith(StateOf<States::LeagueState>(), [this](auto&) { _awaitsLeague = false; }, _unsubscriber);

    auto& facade = MetaFacade::Current();
    const auto arrived = ToObservable(facade.Router.CurrentRoute()).First([](const RoutePtr& route) {
        auto* main = dynamic_cast<MetaMainRoute*>(route.get());
        return main && !main->StartBattle;
    });
    const auto ready = ToObservable(facade.IsReady()).Filter([](bool isReady) { return isReady; });
    _disposeOnDisable.Add(
        CombineLatest(arrived, ready).Subscribe(Delegate<void()>(this, &MetaUserMessageQueue::OnMetaReady)));
}

void MetaUserMessageQueue::OnDisabled()
{
    _disposeOnDisable.Clear();
    _unsubscriber.UnsubscribeAll();
    AbortFiber(_processing);
}

// What the player has gained would fly across the windows. It starts with the answer to what the league's panel has
// asked when it came; others follow.
Fiber MetaUserMessageQueue::RewardsLand()
{
    constexpr double patience = 2, calm = 0.5;
    // game time, in which the long frame of a new screen counts little
    const double begin = Clock::Now();
    for (double lastSeen = begin; Clock::Now() < lastSeen + calm; co_await NextFrame())
        if ((_awaitsLeague && Clock::Now() < begin + patience) || FindFirst<UI::FlyingItems::FlyingItemsBucket>())
            lastSeen = Clock::Now();
}

void MetaUserMessageQueue::OnMetaReady() { RestartFiber(*this, _processing, ProcessTasks()); }

Fiber MetaUserMessageQueue::ProcessTasks()
{
    co_await RewardsLand();
    while (!_taskQueue.empty())
    {
        co_await NextFrame();

        // who only passes the main screen would miss what is said once
        co_await Until(&ViewUtils::MayInterrupt);
        if (!ViewUtils::IsCurrentRoute<MetaMainRoute>() || !AreMessagesAllowed())
            break;

        const auto task = std::move(_taskQueue.front());
        _taskQueue.pop_front();
        try
        {
            co_await task();
        }
        catch (...)
        {
            LogEscapedError(std::current_exception(), this);
        }
    }
    RescheduleShortTaskQueue();
}

bool MetaUserMessageQueue::AreMessagesAllowed() const
{
    return UI::ModalWindows::ModalManager::Instance().IsPopupAllowed(typeid(*this));
}

void MetaUserMessageQueue::RescheduleShortTaskQueue()
{
    const auto returned = ToObservable(MetaFacade::Current().Router.CurrentRoute(), false).Map([](auto& route) {
        return dynamic_cast<MetaMainRoute*>(route.get()) != nullptr;
    });
    // a season may end while the menus are open
    const auto seasonEnded = ToObservable(StateOf<States::BattlePassState>(), false).Map([](auto& state) {
        return !state->PreviousSeasonLoot.empty();
    });
    _disposeOnDisable.Clear();
    _disposeOnDisable.Add(Merge(returned, seasonEnded)
                              .First([](bool isDue) { return isDue; })
                              .Subscribe(Delegate<void()>(this, &MetaUserMessageQueue::OnShortTasksDue)));
}

void MetaUserMessageQueue::OnShortTasksDue()
{
    ScheduleShortTaskQueue();
    OnMetaReady();
}

void MetaUserMessageQueue::Describe(TypeBuilder<MetaUserMessageQueue>& type) { type.Define<SceneBehaviour>({}); }

}
