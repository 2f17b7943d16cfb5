#pragma once

#include "meta/inventory/inventory_messages.h"
#include "screens/main/figure/figure_panels.h"
#include "screens/main/figure/mannequin_holder.h"
#include "screens/main/figure/meta_player_view_model.h"

namespace App::Client::Meta::Views
{

// Who stands on the stage of the menus, and in what.
//
// - The player, in his armour or in what he tries on; on the stats of another player, that one in his place.
// - His squad stands beside him on the main screen only.
// - Profile and stats show the figure in a picture of their own, and the main camera leaves it out.
class MetaPlayerView final : public SceneBehaviour, public Lib::Scene::ISceneView<States::InventoryState>
{
public:
    void ApplyState(const std::shared_ptr<States::InventoryState>& state) override;

    static void Describe(TypeBuilder<MetaPlayerView>& type);

private:
    using TryOnItemMessage = Mechanic::Inventory::Impl::Client::Messages::TryOnItemMessage;
    using TryOnItemColorMessage = Mechanic::Inventory::Impl::Client::Messages::TryOnItemColorMessage;

    void OnEnabled() override;
    void OnDisabled() override;

    void HandleRoute(const UI::Routing::RoutePtr& route);
    void HandleProfile(const std::shared_ptr<States::PlayerProfileState>& state);
    void HandleSquad(const MetaPlayerViewModel::Members& mates);
    void TryOnItem(const std::shared_ptr<TryOnItemMessage>& message);
    void TryOnColor(const std::shared_ptr<TryOnItemColorMessage>& message);

    void ShowFighter();
    void ShowSquad(bool isShown);
    void SetProfileMode(bool isOn);

    Ref<Camera> _metaCamera;
    Ref<Camera> _characterCamera;
    Ref<MannequinHolder> _mannequinHolder;
    Ref<PlayerSquadInfoView> _playerSquadInfoView;
    std::vector<Ref<MannequinHolder>> _teamMemberMannequinHolders;
    std::vector<Ref<PlayerSquadInfoView>> _teamMemberSquadInfoViews;

    std::unique_ptr<MetaPlayerViewModel> _model;
    UI::Routing::RoutePtr _route;
    std::optional<PlayerType> _lastMannequinType; // the player's own, whoever stands there
    std::shared_ptr<Mechanic::Inventory::Model::MetaInventory> _lastInventory;
    Unsubscriber _unsubscriber;
};

}
