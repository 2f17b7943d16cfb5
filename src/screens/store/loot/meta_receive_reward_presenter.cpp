#include "screens/store/loot/meta_receive_reward_presenter.h"

#include "app/client/client_app.h"
#include "app/meta/meta_routes.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/clock.h"
#include "screens/main/header/header_messages.h"
#include "screens/meta_access.h"
#include "screens/store/loot/all_items_view.h"
#include "screens/store/loot/loot_scene_preloader.h"
#include "screens/store/loot/meta_loot_open_presenter.h"
#include "telemetry/client/client_statistics_emitter_facade.h"
#include "ui/navigation/go_back_event_trigger.h"

namespace App::Client::Meta::Views::MetaLootBox
{

using namespace Lib::Engine;
using Statistics::Client::ScreenNames;

void MetaReceiveRewardPresenter::OnCreated() { _allItemsView->OnClose.Add({this, &MetaReceiveRewardPresenter::Close}); }

void MetaReceiveRewardPresenter::OnEnabled()
{
    _unsubscriber.Add(
        UI::Navigation::GoBackEventTrigger::Instance().Register(UI::Navigation::UILayerEnum::Screen, *this));
}

void MetaReceiveRewardPresenter::OnDisabled()
{
    _unsubscriber.UnsubscribeAll();
    _show.Stop();
    _preloader->HideScene();
    if (_route)
        EndRewards();
}

void MetaReceiveRewardPresenter::Init(const std::shared_ptr<Routes::MetaReceiveRewardRoute>& route)
{
    _route = route;
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::LOOTBOX);

    _show.Stop();
    _goBackDisabled = !route->SkipChestAndCardSequence;
    if (route->SkipChestAndCardSequence)
        ShowAllRewards(route->Rewards);
    else
        _show = StartFiber(*this, PlayChestOpenAnimation(route->Rewards));
}

// Those that it holds already.
static std::vector<LootBox> BoxesIn(const Stream<LootBox>& rewards)
{
    std::vector<LootBox> boxes;
    rewards.Subscribe([&](const LootBox& box) { boxes.push_back(box); })->Dispose();
    return boxes;
}

Fiber MetaReceiveRewardPresenter::PlayChestOpenAnimation(Stream<LootBox> rewards)
{
    _allItemsView->Hide(true);
    PublishMessage<MetaStore::FreezeCurrencyUpdateMessage>();
    co_await Until([this] { return _preloader->IsDone(); });

    Ref<MetaLootOpenPresenter> show;
    if (const auto stage = _preloader->SceneRoot())
    {
        _preloader->ShowScene();
        // a backdrop fades to the stage; on the main screen his fighter stays until the first flash covers him
        if (!dynamic_cast<const Routes::MetaMainRoute*>(MetaFacade::Current().Router.LastRoute().get()))
            stage->FindComponent<LootSceneRoot>()->TakeView();
        show = stage->FindComponentBelow<MetaLootOpenPresenter>();
        show->Init(rewards);
    }

    co_await Until([&, end = Clock::UnscaledNow() + MOST_SECONDS_WITHOUT_BOX] {
        return !BoxesIn(rewards).empty() || (show && !show->IsPlaying()) || Clock::UnscaledNow() > end;
    });
    if (show && !BoxesIn(rewards).empty())
        co_await Until([show] { return !show->IsPlaying(); });

    // he is told why, or it comes later
    if (std::ranges::all_of(BoxesIn(rewards), [](auto& box) { return box.Drops.empty(); }))
        co_return Close();

    ShowAllRewards(rewards);
    _goBackDisabled = false;
    _preloader->HideScene();
}

void MetaReceiveRewardPresenter::ShowAllRewards(const Stream<LootBox>& rewards)
{
    std::vector<Api::Protocol::Message::HttpResponse::Models::MetaLoot> drops;
    const auto boxes = BoxesIn(rewards);
    for (auto& box : boxes)
        drops.insert(drops.end(), box.Drops.begin(), box.Drops.end());
    _allItemsView->Show(true);
    _allItemsView->Add(drops);

    // what comes late joins it
    _unsubscriber.Add(rewards.Skip(static_cast<int>(boxes.size())).Subscribe([this](const LootBox& box) {
        _allItemsView->Add(box.Drops);
    }));
}

void MetaReceiveRewardPresenter::GoBack(UI::Navigation::GoBackEventData& eventData)
{
    eventData.StopPropogation();
    if (!_goBackDisabled)
        Close();
}

// While the screen fades out, another tap must not go back once more.
void MetaReceiveRewardPresenter::Close()
{
    if (!_route)
        return;
    _allItemsView->Hide();
    const auto onClose = _route->OnClose;
    EndRewards();
    if (onClose)
        onClose();
    else
        MetaFacade::Current().Router.GoToPrevious({});
}

void MetaReceiveRewardPresenter::EndRewards()
{
    if (const auto source = std::exchange(_route, nullptr)->Source)
        source->Dispose();
    PublishMessage<MetaStore::UnfreezeCurrencyUpdateMessage>();
}

void MetaReceiveRewardPresenter::Describe(TypeBuilder<MetaReceiveRewardPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_allItemsView, .Required = true), FIELD(_preloader)});
}

}
