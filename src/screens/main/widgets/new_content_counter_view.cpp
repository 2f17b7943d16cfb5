#include "screens/main/widgets/new_content_counter_view.h"

#include "app/meta/meta_facade.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "core/bus/reactive_bridge_extensions.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/streams/combine.h"
#include "engine/scene/scene_node.h"
#include "engine/ui/text_label.h"
#include "meta/states/battle_pass_state.h"
#include "meta/states/friends_state.h"
#include "meta/states/inventory_state.h"
#include "meta/states/league_state.h"
#include "meta/states/store_state.h"

#include <algorithm>

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using namespace States;
using Mechanic::Inventory::Model::MetaInventory;

namespace
{

template <class TState>
Stream<int> CountIn(std::function<int(const TState&)> count)
{
    return Lib::Basis::ToObservable(MetaFacade::Current().GetStateProperty<TState>())
        .Map([count](const std::shared_ptr<TState>& state) { return count(*state); });
}

Stream<int> CountInInventory(int (*count)(const MetaInventory&))
{
    return CountIn<InventoryState>([count](auto& state) { return state.Inventory ? count(*state.Inventory) : 0; });
}

int Count(const auto& elements, auto predicate) { return static_cast<int>(std::ranges::count_if(elements, predicate)); }

int NewModels(const MetaInventory& inventory)
{
    return Count(inventory.Models, [](auto& model) { return !model.IsViewed; });
}

int NewColors(const MetaInventory& inventory)
{
    return Count(inventory.Colors, [](auto& color) { return !color.IsViewed; });
}

int NewItemsAndLooks(const MetaInventory& inventory)
{
    return Count(inventory.Items.Available(), [](auto& item) { return item.IsOwned() && !item.IsViewed; }) +
           NewColors(inventory) + NewModels(inventory);
}

int NewOrRisingClasses(const MetaInventory& inventory)
{
    return Count(inventory.Classes.Available(),
                 [](auto& each) { return each.IsOwned() && (!each.IsViewed || each.IsLevelUpAvailable()); });
}

int NewOffers(const OffersState& state)
{
    return Count(state.Offers.GetOffers(),
                 [](auto& offer) { return offer->Status == Mechanic::Store::Model::OfferStatus::New; });
}

const LeagueState::LeagueConfig* FindLadder(const std::string& classId)
{
    auto& config = Mechanic::Meta::CurrentConfig();
    if (classId.empty())
        return config.LeagueConfig.Config();

    auto* playerClass = config.Classes->GetPlayerClassByMetaUid(classId);
    return playerClass ? playerClass->LeagueConfig.Config() : nullptr;
}

int UnclaimedRewards(const LeagueState& state, const std::string& classId)
{
    auto* progress = state.PlayerClassToState.Find(classId);
    auto* ladder = progress ? FindLadder(classId) : nullptr;
    if (!ladder)
        return 0;

    int count = 0;
    for (auto& league : ladder->Leagues)
        count += Count(league.Stages, [&](auto& stage) {
            return progress->MaxPoints >= stage.PointsRequired && !progress->IsDone(stage);
        });
    return count;
}

int AllUnclaimedRewards(const LeagueState& state)
{
    int count = 0;
    for (auto& entry : state.PlayerClassToState)
        count += UnclaimedRewards(state, entry.Key);
    return count;
}

using Period = BattlePassState::SeasonConfig::TaskSlot::PeriodEnum;

Stream<int> CountTasks(std::optional<Period> period)
{
    return CountIn<BattlePassState>([period](auto& pass) { return pass.GetUnclaimedTaskCount(period); });
}

}

Stream<int> NewContentCounterView::GetCount(ContentType type, const std::vector<std::string>& params)
{
    switch (type)
    {
    case ContentType::None:
        return Just(0);
    case ContentType::Items:
        return CountInInventory(NewItemsAndLooks);
    case ContentType::ItemModels:
        return CountInInventory(NewModels);
    case ContentType::Colors:
        return CountInInventory(NewColors);
    case ContentType::Classes:
        return CountInInventory(NewOrRisingClasses);
    case ContentType::Offers:
        return CountIn<OffersState>(NewOffers);
    case ContentType::CombinedLeagueRewards:
        return CountIn<LeagueState>(AllUnclaimedRewards);
    case ContentType::ClassLeagueRewards:
        if (params.size() != 1)
            return Just(0);
        return CountIn<LeagueState>([classId = params[0]](auto& state) { return UnclaimedRewards(state, classId); });
    case ContentType::BattlePassRewards:
        return CountIn<BattlePassState>(&BattlePassState::GetAvailableRewardCount);
    case ContentType::BattlePassRewardsAndTasks:
        return CountIn<BattlePassState>(
            [](auto& pass) { return pass.GetAvailableRewardCount() + pass.GetUnclaimedTaskCount(); });
    case ContentType::BattlePassTasks:
        return CountTasks({});
    case ContentType::BattlePassTasksDaily:
        return CountTasks(Period::Day);
    case ContentType::BattlePassTasksWeekly:
        return CountTasks(Period::Week);
    case ContentType::BattlePassTasksSeason:
        return CountTasks(Period::Season);
    case ContentType::FriendRequests:
        return CountIn<FriendsState>([](auto& state) {
            return Count(state.Contacts,
                         [](auto& contact) { return contact.ContactType == FriendsState::ContactType::Request; });
        });
    }
    throw OutOfRangeError(Format("Unknown content type: {0}", type), "type");
}

void NewContentCounterView::SetParams(std::vector<std::string> params)
{
    _params = std::move(params);
    if (IsOn())
        Subscribe();
}

void NewContentCounterView::Subscribe()
{
    _subscription.UnsubscribeAll();
    const Delegate<void(const int&)> show(this, &NewContentCounterView::HandleCount);
    _subscription.Add(GetCount(_contentType, _params).Changed().ThrottleToFrame().Subscribe(show));
}

void NewContentCounterView::HandleCount(const int& count)
{
    _iconGo->SetActive(count > 0);
    if (_countText)
        _countText->SetCaption(std::to_string(count));
}

void Describe(EnumBuilder<NewContentCounterView::ContentType>& values)
{
    values.Define({VALUE(None), VALUE(Items), VALUE(ItemModels), VALUE(Colors), VALUE(Offers),
                   VALUE(CombinedLeagueRewards), VALUE(Classes), VALUE(BattlePassRewards), VALUE(BattlePassTasks),
                   VALUE(BattlePassRewardsAndTasks), VALUE(ClassLeagueRewards), VALUE(BattlePassTasksDaily),
                   VALUE(BattlePassTasksWeekly), VALUE(BattlePassTasksSeason), VALUE(FriendRequests)});
}

void NewContentCounterView::Describe(TypeBuilder<NewContentCounterView>& type)
{
    type.Define<SceneBehaviour>(
        {FIELD(_contentType), FIELD(_countText), FIELD(_iconGo, .Required = true), FIELD(_params)});
}

}
