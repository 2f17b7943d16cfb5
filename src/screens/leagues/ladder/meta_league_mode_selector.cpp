#include "screens/leagues/ladder/meta_league_mode_selector.h"

#include "app/meta/meta_routes.h"
#include "config/classes/player_class_config.h"
#include "config/classes/player_class_set_config.h"
#include "config/game_config/game_config.h"
#include "engine/describe/type_builder.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "meta/states/inventory_state.h"
#include "screens/leagues/ladder/meta_league_model.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Engine;
using Lib::Basis::ToObservable;

static Routes::MetaLeagueRoute* CurrentLeagueRoute()
{
    return dynamic_cast<Routes::MetaLeagueRoute*>(MetaFacade::Current().Router.CurrentRoute().Value().get());
}

void MetaLeagueModeSelectorModel::OnEnabled()
{
    auto handleInventory = [this](auto& state) {
        auto* route = CurrentLeagueRoute();
        ClassSelection.OnEnabled(route && route->PlayerClassMetaUid
                                     ? CurrentConfig().Classes->GetPlayerClassByMetaUid(*route->PlayerClassMetaUid)
                                     : state->Inventory->GetEquippedClassConfig());
    };
    _disposeOnDisable.Add(FirstInventory().Subscribe(handleInventory));
}

void MetaLeagueModeSelectorModel::OnDisabled()
{
    _disposeOnDisable.Clear();
    ClassSelection.OnDisabled();
}

std::shared_ptr<MetaLeagueModeSelectorModel> MetaLeagueModeSelectorView::CreateModel()
{
    return std::make_shared<MetaLeagueModeSelectorModel>();
}

void MetaLeagueModeSelectorView::StartImpl()
{
    _globalLeagueButton->OnClick().Add(
        {&Model().ClassSelection, &Leaderboard::ClassSelectionModel::UnselectAllClasses});
}

void MetaLeagueModeSelectorView::SubscribeToState(CompositeDisposable& disposables)
{
    auto& classes = Model().ClassSelection;
    _playerInput = false;
    disposables.Add(
        classes.Classes.Subscribe([this](auto& list) { Leaderboard::ShowClasses(_availableClassViews, list); }));
    disposables.Add(classes.SelectedClass.Subscribe([this](auto& selected) { OnSelectedClassChanged(selected); }));
    disposables.Add(ToObservable(StateOf<States::LeagueState>()).Subscribe([this](auto& state) {
        _globalLeagueIcon->SetSprite(Deref(state->GlobalState().CurrentLeague).Icon);
    }));
    disposables.Add(
        ToObservable(MetaFacade::Current().Router.CurrentRoute(), false).Subscribe([this](auto&) { Reenter(); }));
    _playerInput = true;
}

// who comes back while the screen still fades out
void MetaLeagueModeSelectorView::Reenter()
{
    if (!CurrentLeagueRoute())
        return;
    _playerInput = false;
    _selectedClassMetaUid.reset();
    Model().OnDisabled();
    Model().OnEnabled();
    _playerInput = true;
}

void MetaLeagueModeSelectorView::OnSelectedClassChanged(const std::optional<MetaInventoryPlayerClass>& selected)
{
    const bool hasInventory = bool(Model().ClassSelection.Classes.Value());
    ShowPart(_globalLeagueSelected, hasInventory && !selected);
    if (const auto ladder = selected ? selected->Config->MetaUid : ""; hasInventory && ladder != _selectedClassMetaUid)
        ShowLeague(_selectedClassMetaUid.emplace(ladder));
}

void MetaLeagueModeSelectorView::ShowLeague(const std::string& playerClassMetaUid)
{
    auto* route = CurrentLeagueRoute();
    if (!route)
        return;
    route->PlayerClassMetaUid = playerClassMetaUid;
    PublishMessage<MetaLeagueShowLeagueMessage>({playerClassMetaUid});
    if (_playerInput)
        PublishMessage<ResetPreviousLeagueStateLastSeenPointsMessage>(
            std::make_shared<ResetPreviousLeagueStateLastSeenPointsMessage>(playerClassMetaUid));
}

void MetaLeagueModeSelectorView::Describe(TypeBuilder<MetaLeagueModeSelectorView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_globalLeagueButton, .Required = true),
                                 FIELD(_globalLeagueIcon, .Required = true), FIELD(_globalLeagueSelected),
                                 FIELD(_availableClassViews, .Required = true)});
}

}
