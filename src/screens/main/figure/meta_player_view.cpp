#include "screens/main/figure/meta_player_view.h"

#include "app/meta/meta_routes.h"
#include "engine/describe/type_builder.h"
#include "engine/render/camera.h"
#include "engine_support/scene/layer_holder.h"
#include "meta/inventory/meta_inventory.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using namespace Lib::Engine;
using namespace Routes;

template <class... TRoutes>
static bool IsOneOf(const RoutePtr& route)
{
    return (dynamic_cast<TRoutes*>(route.get()) || ...);
}

// none unless the route shows another player
static const Mechanic::Profile::Model::PlayerCharacter* GuestOf(const RoutePtr& route)
{
    auto* stats = dynamic_cast<MetaCharacterStatsRoute*>(route.get());
    return stats && stats->PlayerCharacter.Class ? &stats->PlayerCharacter : nullptr;
}

// Not at its start: it must hear of a route before the screens do, or it would take off what they try on.
void MetaPlayerView::OnEnabled()
{
    using Self = MetaPlayerView;
    _model = std::make_unique<MetaPlayerViewModel>();
    if (_model->InventoryScope)
    {
        // as BindView does, but the facade may go before the scene
        SubscribeAndFireWith(_model->InventoryScope->StateProperty(), {this, &Self::ApplyState}, _unsubscriber);
    }
    SubscribeAndFireWith(_model->CurrentRoute, {this, &Self::HandleRoute}, _unsubscriber);
    SubscribeAndFireWith(_model->PlayerProfileState, {this, &Self::HandleProfile}, _unsubscriber);
    SubscribeAndFireWith(_model->SquadMembers(), {this, &Self::HandleSquad}, _unsubscriber);
    SubscribeAndFireWith(
        _model->MainPlayerSquadStatus(), [this](auto status) { _playerSquadInfoView->Init(status); }, _unsubscriber);
    HearMessage<TryOnItemMessage>({this, &Self::TryOnItem}, _unsubscriber);
    HearMessage<TryOnItemColorMessage>({this, &Self::TryOnColor}, _unsubscriber);
}

void MetaPlayerView::OnDisabled()
{
    _unsubscriber.UnsubscribeAll();
    _model.reset();
}

void MetaPlayerView::ApplyState(const std::shared_ptr<States::InventoryState>& state)
{
    if (state->Inventory == _lastInventory)
        return;
    if (state->Inventory)
        _lastInventory = state->Inventory;
    ShowFighter();
}

void MetaPlayerView::HandleProfile(const std::shared_ptr<States::PlayerProfileState>& state)
{
    _lastMannequinType = state->Profile ? std::optional(state->Profile->PlayerType) : std::nullopt;
    ShowFighter();
}

void MetaPlayerView::HandleRoute(const RoutePtr& route)
{
    // The same screen again keeps what is tried on. Only stats may be of somebody else then.
    if (AreOfSameClass(std::exchange(_route, route), route) && !IsOneOf<MetaCharacterStatsRoute>(route))
        return;
    ShowSquad(IsOneOf<MetaMainRoute>(route));
    SetProfileMode(IsOneOf<MetaProfileRoute, MetaCharacterStatsRoute>(route));
    ShowFighter();
}

void MetaPlayerView::ShowFighter()
{
    if (auto* guest = GuestOf(_route))
    {
        _mannequinHolder->UpdateMannequin(nullptr, guest->Profile.PlayerType, false);
        for (auto& item : ItemsOrDefaults(guest->Items))
            _mannequinHolder->UpdatePlayerAttachment(item, item.ModelOrDefault());
        _mannequinHolder->UpdateWeapon(guest->Class);
        return;
    }
    _mannequinHolder->UpdateMannequin(_lastInventory.get(), _lastMannequinType, true);
    _mannequinHolder->SetMannequinActive(!IsOneOf<MetaLeaderboardRoute, MetaZarvikopediaRoute>(_route));
}

void MetaPlayerView::SetProfileMode(bool isOn)
{
    const std::uint32_t figures = LayerHolder::CLIENT_PLAYERS_LAYER_MASK;
    auto& drawn = _metaCamera->Mask.Bits;
    drawn = isOn ? drawn & ~figures : drawn | figures;
    _characterCamera->SetEnabled(isOn);
}

void MetaPlayerView::ShowSquad(bool isShown)
{
    ShowPart(_playerSquadInfoView, isShown);
    for (auto& card : _teamMemberSquadInfoViews)
        ShowPart(card, isShown);
    for (auto& holder : _teamMemberMannequinHolders)
        ShowPart(holder, isShown);
}

void MetaPlayerView::HandleSquad(const MetaPlayerViewModel::Members& mates)
{
    for (std::size_t place = 0; place < _teamMemberMannequinHolders.size(); ++place)
    {
        auto& holder = *_teamMemberMannequinHolders[place];
        auto& card = *_teamMemberSquadInfoViews.at(place);
        if (place >= mates.size() || !mates[place].MetaData)
        {
            card.TearDown();
            holder.SetMannequinActive(false);
            continue;
        }
        card.Init(mates[place]);
        holder.UpdateMannequin(&mates[place], mates[place].MetaData->PlayerType, true);
    }
}

void MetaPlayerView::TryOnItem(const std::shared_ptr<TryOnItemMessage>& message)
{
    if (!message)
        return ShowFighter();
    _mannequinHolder->UpdatePlayerAttachment(message->Item,
                                             message->Model ? message->Model : message->Item.ModelOrDefault());
}

void MetaPlayerView::TryOnColor(const std::shared_ptr<TryOnItemColorMessage>& message)
{
    _mannequinHolder->WearColor(Deref(message).Slot, message->Color);
}

void MetaPlayerView::Describe(TypeBuilder<MetaPlayerView>& type)
{
    type.Define<SceneBehaviour>({
        FIELD(_metaCamera, .Required = true),
        FIELD(_characterCamera, .Required = true),
        FIELD(_mannequinHolder, .Required = true),
        FIELD(_playerSquadInfoView, .Required = true),
        FIELD(_teamMemberMannequinHolders, .Required = true),
        FIELD(_teamMemberSquadInfoViews, .Required = true),
    });
}

}
