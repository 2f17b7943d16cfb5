/*
 * Fills the character sheet from one of two sources. With a class in the route, the presenter
 * draws that character's data straight into the views. Without one, the model follows the
 * inventory, league and profile states and publishes them through reactive members, whose changes
 * the presenter draws. Both ways use the same icon methods and the same stat calculation. The
 * model must stop following before foreign data is drawn, or a later change of state would
 * overwrite it.
 */
#include "screens/inventory/stats/player_stats_presenter.h"

#include "app/client/client_app.h"
#include "app/views/meta_icon_view.h"
#include "config/abilities/card_config.h"
#include "config/classes/player_class_config.h"
#include "config/game_config/game_config.h"
#include "config/items/items_config.h"
#include "config/items/wearable_item_config.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/text_label.h"
#include "meta/states/inventory_state.h"
#include "meta/states/league_state.h"
#include "meta/states/player_profile_state.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using Configs::UpdatableStat;
using Statistics::Client::ScreenNames;

// Emptying first makes the added range the whole new list, so a listener to added ranges can
// redraw from that event alone.
template <class T>
static void Refill(ReactiveCollection<T>& collection, const std::vector<T>& items)
{
    collection.Clear();
    collection.AddRange(items);
}

std::vector<UpdatableStat> PlayerStatsModel::CalculateActiveStats(const std::vector<MetaInventoryItem>& items,
                                                                  const MetaInventoryPlayerClass* playerClass)
{
    // The class decides only the base values; the worn items are passed along in both cases.
    if (playerClass)
        return ToUpdatableStats(playerClass->BaseStats(), &items);
    return ToUpdatableStats(CurrentConfig().PlayerConfig.Stats, &items);
}

void PlayerStatsModel::OnEnabled()
{
    auto& until = _unsubscribeOnDisable;
    // Init can come again without a disable in between. Dropping the old subscriptions first keeps
    // each state from being handled twice.
    until.UnsubscribeAll();
    FollowState<States::InventoryState>([this](auto& state) { HandleInventory(state->Inventory); }, until);
    FollowState<States::LeagueState>([this](auto& state) { LeagueState.SetValue(state); }, until);
    // A missing profile gives an empty name, so the previous one doesn't stay on the sheet.
    FollowState<States::PlayerProfileState>(
        [this](auto& state) { PlayerName.SetValue(state->Profile ? state->Profile->Name : ""); }, until);
}

void PlayerStatsModel::HandleInventory(const InventoryPtr& inventory)
{
    // Without an inventory the collections keep what they held before.
    if (!inventory)
        return;
    std::vector<Configs::CardConfig*> skills;
    // With no class equipped, the default class supplies the skills.
    for (auto& skill : inventory->Classes.EquippedOrDefault().Config->Skills)
        skills.push_back(skill.Config());
    std::vector<MetaInventoryItem> items;
    // A slot with nothing equipped gets its default item, so the list has one entry per slot, in
    // the order of ALL_SLOTS.
    for (auto slot : ALL_SLOTS)
        items.push_back(inventory->Items.GetEquippedOrDefault(slot));

    Refill(SelectedSkills, skills);
    Refill(SelectedItems, items);
    // Unlike the skills above, this takes Equipped(), which may be null; the stats then start from
    // the general player config.
    Refill(ActiveStats, CalculateActiveStats(items, inventory->Classes.Equipped()));
}

// Links the model to the views once for the whole life of the component. Init merely decides
// whether the model gets anything to publish.
void PlayerStatsPresenter::OnCreated()
{
    AddRangeSubscribeWith(_model.SelectedItems, [this](auto& added) { InitItemIcons(added.Value); }, _unsubscriber);
    AddRangeSubscribeWith(_model.SelectedSkills, [this](auto& added) { InitSkills(added.Value); }, _unsubscriber);
    AddRangeSubscribeWith(_model.ActiveStats, [this](auto& added) { StatsView->Init(added.Value); }, _unsubscriber);
    SubscribeWith(_model.LeagueState, [this](auto& league) { LeagueView->Init(league->GlobalState()); }, _unsubscriber);
    SubscribeWith(_model.PlayerName, [this](auto& name) { WriteValue(NameText, name); }, _unsubscriber);
}

void PlayerStatsPresenter::Init(const std::shared_ptr<Routes::MetaCharacterStatsRoute>& route)
{
    if (route->PlayerCharacter.Class)
    {
        // the player's own states must not be drawn into this sheet
        _model.OnDisabled();
        InitComponentsFromData(route->PlayerCharacter, route->LeagueMaxPoints);
    }
    else
    {
        // After a disable the model follows nothing until Init comes this way again.
        _model.OnEnabled();
        MetaPlayerClassComponent->FollowPlayer();
    }
    ClientApp::Instance().ClientStatistics().ScreenOpen(ScreenNames::Meta::STATS);
}

void PlayerStatsPresenter::InitComponentsFromData(const Mechanic::Profile::Model::PlayerCharacter& playerCharacter,
                                                  int leagueMaxPoints)
{
    std::vector<MetaInventoryItem> items;
    for (std::size_t slot = 0; slot < ALL_SLOTS.size(); ++slot)
    {
        // A list that is too short and an empty entry end the same way. With three slots and two
        // items, slot 2 lies past the end, becomes nullopt and takes the default item. The
        // argument of value_or is evaluated even for a worn item, so every slot needs a default
        // config.
        const auto worn = slot < playerCharacter.Items.size() ? playerCharacter.Items[slot] : std::nullopt;
        items.push_back(worn.value_or(
            MetaInventoryItem::FromConfig(*CurrentConfig().Items->GetDefaultMetaConfig(ALL_SLOTS[slot]), true)));
    }

    // nobody tells the level of another player's class
    const auto playerClass = MetaInventoryPlayerClass::FromConfig(*playerCharacter.Class, true);
    WriteValue(NameText, playerCharacter.Profile.Name);
    LeagueView->Init(CurrentConfig().LeagueConfig->GetLeagueState(playerCharacter.LeaguePoints, leagueMaxPoints));
    InitItemIcons(items);
    InitSkills(playerCharacter.Skills);
    // The calculation is static and leaves the model untouched; the local class is only lent to it
    // for the call.
    StatsView->Init(PlayerStatsModel::CalculateActiveStats(items, &playerClass));
    MetaPlayerClassComponent->SetPlayerClass(playerCharacter.Class);
}

void PlayerStatsPresenter::InitItemIcons(const std::vector<MetaInventoryItem>& items)
{
    // Stops at the shorter list: three items and two icons fill two icons.
    for (std::size_t index = 0; index < std::min(items.size(), ItemsIcons.size()); ++index)
        ItemsIcons[index]->Init(*items[index].Config);
}

void PlayerStatsPresenter::InitSkills(const std::vector<Configs::CardConfig*>& skills)
{
    // A null skill is skipped before it is dereferenced, and its icon stays as it was.
    for (std::size_t index = 0; index < std::min(skills.size(), SkillIcons.size()); ++index)
        if (skills[index])
            SkillIcons[index]->Init(*skills[index]);
}

void PlayerStatsPresenter::Describe(TypeBuilder<PlayerStatsPresenter>& type)
{
    // NameText is the one field here that isn't marked as required.
    type.Define<SceneBehaviour>({FIELD(SkillIcons, .Required = true), FIELD(ItemsIcons, .Required = true),
                                 FIELD(StatsView, .Required = true), FIELD(LeagueView, .Required = true),
                                 FIELD(NameText), FIELD(MetaPlayerClassComponent, .Required = true)});
}

}
