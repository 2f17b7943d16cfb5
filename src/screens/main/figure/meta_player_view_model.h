#pragma once

#include "app/scenes/scene_scope.h"
#include "core/bus/reactive_property.h"
#include "meta/states/inventory_state.h"
#include "meta/states/player_profile_state.h"
#include "meta/states/squad_state.h"
#include "screens/names.h"
#include "ui/routing/ui_route.h"

namespace App::Client::Meta::Views
{

// The states that decide who stands on the stage.
class MetaPlayerViewModel final : public Lib::Engine::Receiver
{
public:
    using Members = std::vector<States::SquadMemberState>;
    using SquadStatus = Mechanic::Friends::Model::SquadStatus;

    const Lib::Basis::IReadOnlyReactiveProperty<UI::Routing::RoutePtr>& CurrentRoute;
    const Mechanic::Meta::StateProperty<States::PlayerProfileState>& PlayerProfileState;
    const Lib::Scene::ISceneScope<States::InventoryState>* const InventoryScope; // may be none

    MetaPlayerViewModel();

    // without the player, in the order of their ids
    const Lib::Basis::IReadOnlyReactiveProperty<Members>& SquadMembers() const { return _squadMembers; }
    const Lib::Basis::IReadOnlyReactiveProperty<SquadStatus>& MainPlayerSquadStatus() const
    {
        return _mainPlayerSquadStatus;
    }

private:
    void OnSquad(const std::shared_ptr<States::SquadState>& squad);

    Lib::Basis::ReactiveProperty<Members> _squadMembers;
    Lib::Basis::ReactiveProperty<SquadStatus> _mainPlayerSquadStatus{SquadStatus::NotReady};
    Unsubscriber _unsubscriber;
};

}
