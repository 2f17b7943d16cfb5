#include "screens/store/battle_pass/meta_battle_pass_presenter.h"

#include "app/meta/meta_receive_reward_route.h"
#include "config/game_config/game_config.h"
#include "config/meta/crate_config.h"
#include "config/meta/crates_config.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/streams/combine.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "engine_support/localization/helper.h"
#include "meta/battle_pass/battle_pass_messages.h"
#include "screens/meta_access.h"
#include "screens/store/battle_pass/reward_views.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::BattlePass
{

using namespace Lib::Engine;
using namespace Mechanic::BattlePass::Messages;
using namespace Routes;
using Lib::Localization::Helper;

void MetaBattlePassPresenter::OnEnabled()
{
    _seasonModel.OnEnabled();
    PublishMessage<RequestBattlePassInfoMessage>();
}

void MetaBattlePassPresenter::OnStarted()
{
    auto& until = _disposeOnDestroy;
    until.Add(_seasonModel.TimeLeft().Subscribe([this](const TimeSpan& time) { SetTimeLeft(time); }));
    until.Add(_seasonModel.Season.Subscribe({this, &MetaBattlePassPresenter::SetSeason}));
    until.Add(Lib::Basis::MessageAsObservable<BattlePassRewardReceivedMessage>(Lib::Basis::MessagePubSub::Instance())
                  .Subscribe({this, &MetaBattlePassPresenter::OnRewardReceived}));
}

void MetaBattlePassPresenter::SetTimeLeft(const TimeSpan& time)
{
    if (IsOn())
        WriteText(_timeLeft,
                  Wrapped("battle_pass.time_left") + " " + Helper::ToLocalizedString(time, Helper::TimeUnit::Seconds));
}

void MetaBattlePassPresenter::SetSeason(const BattlePassSeasonModel::SeasonDescription& season)
{
    if (season.NoSeason())
        MetaFacade::Current().Router.GoToDefault({});
    else
        WriteText(_caption, season.Title());
}

std::optional<std::string> MetaBattlePassPresenter::GetCrateMetaUidForReward(std::string_view rewardMetaUid)
{
    auto* season = StateOf<BattlePassState>().Value()->Season;
    auto* reward = season ? season->FindRewardByMetaUid(rewardMetaUid) : nullptr;
    auto* crate = reward && reward->Item
                      ? CurrentConfig().CratesConfig->GetConfigByDropTableMetaUid(reward->Item->DropTableMetaUid())
                      : nullptr;
    return crate ? std::optional(crate->MetaUid) : std::nullopt;
}

// A crate is opened before the player's eyes, anything else is shown at once. Back on this screen, the reward's tile
// gets its tick.
void MetaBattlePassPresenter::OnRewardReceived(const BattlePassRewardReceivedMessage& message)
{
    auto& facade = MetaFacade::Current();
    Lib::Basis::ToObservable(facade.Router.CurrentRoute(), false)
        .First([](const RoutePtr& route) { return dynamic_cast<MetaBattlePassRoute*>(route.get()) != nullptr; })
        .Subscribe([id = message.RewardMetaUid] { PublishMessage<BattlePassShowReceivedRewards>({id}); });

    const auto crate = GetCrateMetaUidForReward(message.RewardMetaUid);
    const auto route = std::make_shared<MetaReceiveRewardRoute>();
    route->Rewards = Just(MetaLootBox::LootBox{message.Rewards, crate, !crate});
    route->SkipChestAndCardSequence = !crate;
    facade.ShowRewards(route);
}

// -- the tabs

void TabDisplayComponent::OnEnabled()
{
    Lib::Basis::SubscribeAndFireWith(_routerProvider->GetRouter().CurrentRoute(),
                                     {this, &TabDisplayComponent::OnRouteChanged}, _sub);
}

void TabDisplayComponent::OnRouteChanged(const RoutePtr& route)
{
    const auto shown = UI::Routing::UIRouteExtensions::GetLeafRoute(route);
    auto* leaf = shown.get();
    for (auto& tab : _tabDefs)
    {
        const bool isSelected = leaf && tab.Type && typeid(*leaf) == *tab.Type->Id;
        tab.Text->SetColor(isSelected ? _colorSelected : _colorNormal);
        ShowPart(tab.SelectedIndicator, isSelected);
    }
}

void BattlePassLootIconComponent::OnEnabled()
{
    FollowState<BattlePassState>(
        [this](auto& state) {
            if (state->Season)
                _image->SetSprite(state->Season->LootSprite);
            else
                EngineLog::Warning("Season not known at this point.");
        },
        _subscription);
}

void MetaBattlePassPresenter::Describe(TypeBuilder<MetaBattlePassPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_timeLeft, .Required = true), FIELD(_caption, .Required = true)});
}

void TabDisplayComponent::TabDef::Describe(TypeBuilder<TabDef>& type)
{
    type.Define({FIELD(Type), FIELD(SelectedIndicator, .Required = true), FIELD(Text, .Required = true)});
}

void TabDisplayComponent::Describe(TypeBuilder<TabDisplayComponent>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_tabDefs), FIELD(_colorNormal), FIELD(_colorSelected), FIELD(_routerProvider, .Required = true)});
}

void BattlePassLootIconComponent::Describe(TypeBuilder<BattlePassLootIconComponent>& type)
{
    type.Define<SceneBehaviour>({FIELD(_image, .Required = true)});
}

}
