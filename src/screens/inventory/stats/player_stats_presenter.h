/*
 * Declares the character sheet and the model behind it. The model turns followed states into
 * reactive values, and the presenter owns the model and subscribes its views to those values. For
 * a character given by the route, the views are filled directly and the model stays idle.
 */
#pragma once

#include "app/meta/meta_routes.h"
#include "core/bus/reactive_collection.h"
#include "screens/cards/class_views.h"
#include "screens/cards/entity_views.h"
#include "screens/cards/stat_views.h"
#include "screens/inventory/list/i_appearance_panel_model.h"

namespace App::Client::Meta::States
{
// A forward declaration is enough, since the header holds the state only through a shared_ptr.
struct LeagueState;
}

namespace App::Client::Meta::Views
{

class MetaIconView;

// The player's own fighter, while it is enabled.
class PlayerStatsModel final : public Lib::Engine::Receiver
{
public:
    Lib::Basis::ReactiveCollection<Configs::CardConfig*> SelectedSkills;
    Lib::Basis::ReactiveCollection<MetaInventoryItem> SelectedItems; // head, body, legs
    // Calculated from the same items that go into SelectedItems, so the two must be refilled
    // together.
    Lib::Basis::ReactiveCollection<Configs::UpdatableStat> ActiveStats;
    Lib::Basis::ReactiveProperty<std::shared_ptr<States::LeagueState>> LeagueState;
    Lib::Basis::StringReactiveProperty PlayerName;

    // Without a class, of the stats that every player has.
    static std::vector<Configs::UpdatableStat> CalculateActiveStats(const std::vector<MetaInventoryItem>& items,
                                                                    const MetaInventoryPlayerClass* playerClass);

    // May be called repeatedly: each call replaces the subscriptions of the one before.
    void OnEnabled();
    // Ends the updates but doesn't clear the published values.
    void OnDisabled() { _unsubscribeOnDisable.UnsubscribeAll(); }

private:
    void HandleInventory(const InventoryPtr& inventory);

    Unsubscriber _unsubscribeOnDisable;
};

// The sheet of a fighter: of the route's, or without one of the player's own.
class PlayerStatsPresenter final : public SceneBehaviour,
                                   public UI::Routing::IUIRouteView<Routes::MetaCharacterStatsRoute>
{
public:
    // Filled by position, so the order of the icons must match the order of the skills.
    std::vector<Ref<MetaIconView>> SkillIcons;
    std::vector<Ref<MetaIconView>> ItemsIcons;
    Ref<StatListView> StatsView;
    Ref<SimpleLeagueView> LeagueView;
    Ref<TextLabel> NameText;
    Ref<Views::MetaPlayerClassComponent> MetaPlayerClassComponent;

    void Init(const std::shared_ptr<Routes::MetaCharacterStatsRoute>& route) override;

    static void Describe(TypeBuilder<PlayerStatsPresenter>& type);

private:
    void OnCreated() override;
    void OnDisabled() override { _model.OnDisabled(); }
    void OnDestroyed() override { _unsubscriber.UnsubscribeAll(); }

    void InitComponentsFromData(const Mechanic::Profile::Model::PlayerCharacter& playerCharacter, int leagueMaxPoints);
    void InitItemIcons(const std::vector<MetaInventoryItem>& items);
    void InitSkills(const std::vector<Configs::CardConfig*>& skills);

    PlayerStatsModel _model;
    // Holds the links from model to views until destruction, whereas the model's own unsubscriber
    // holds the links to the states and is emptied on disable.
    Unsubscriber _unsubscriber;
};

}
