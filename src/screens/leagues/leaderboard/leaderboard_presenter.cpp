/*
 * Runs the leaderboard screen and the switch between the overall board and that of a class.
 * Choosing a board only publishes a request; the presenter follows LeaderboardState and redraws
 * the list, the pinned row and the figure from whatever it holds. While the screen is enabled the
 * haze of the active scene is off, and disabling puts it back. The switch starts in the overall
 * mode at each enabling, which matches the request that the presenter sends then.
 */
#include "screens/leagues/leaderboard/leaderboard_presenter.h"

#include "app/client/client_app.h"
#include "app/views/meta_icon_view.h"
#include "config/abilities/card_config.h"
#include "config/classes/player_class_config.h"
#include "config/items/mannequin_config.h"
#include "config/items/wearable_item_config.h"
#include "config/meta/screen_names.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_instance.h"
#include "engine/scene/scene_settings.h"
#include "engine/scene/scenes.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/graphics/raw_image.h"
#include "meta/leagues/league_messages.h"
#include "screens/meta_access.h"
#include "screens/view_parts.h"
#include "telemetry/client/client_statistics_emitter_facade.h"

namespace App::Client::Meta::Views::Leaderboard
{

using namespace Lib::Engine;
using Mechanic::League::Messages::RequestLeaderboardInfoMessage;
using Statistics::Client::ScreenNames;

// of a class, or with an empty id the overall one
static void AskForBoard(const std::string& classMetaUid)
{
    PublishMessage<RequestLeaderboardInfoMessage>({classMetaUid});
}

static void ReportScreen(const std::string& classMetaUid)
{
    // The overall board has no id, so it is reported as "Global"; a class board is reported by its
    // id.
    ClientApp::Instance().ClientStatistics().ScreenOpen(
        Format(ScreenNames::Meta::LEADERBOARD_CLASS, classMetaUid.empty() ? "Global" : classMetaUid));
}

void LeaderboardPresenter::OnCreated()
{
    // Added at creation rather than at each enabling, so that a later visit does not add the
    // handler again.
    _scrollAdapter->ItemClicked.Add({this, &LeaderboardPresenter::ShowCharacter});
}

void LeaderboardPresenter::OnEnabled()
{
    if (_playersView)
        _playersView->ClearPlayerModels();
    // The scene is remembered so that the change can be undone on the same one. The old value is
    // kept as well, because the haze may have been off already.
    _clearedScene = ActiveScene();
    _wasHazy = std::exchange(_clearedScene->Settings().HasHaze, false);

    // The state is followed before the board is asked for, so that an answer finds the
    // subscription in place.
    FollowState<States::LeaderboardState>({this, &LeaderboardPresenter::UpdateLeaderboard}, _unsubOnDisable);
    AskForBoard("");
    ReportScreen("");
}

void LeaderboardPresenter::OnDisabled()
{
    _unsubOnDisable.UnsubscribeAll();
    ShowPart(_playersView, false);
    // The kept pointer is only compared until it proves to be the active scene, for the scene may
    // have been destroyed meanwhile. After a change of scene nothing is restored.
    if (auto* scene = std::exchange(_clearedScene, nullptr); scene && scene == ActiveScene())
        scene->Settings().HasHaze = _wasHazy;
}

void LeaderboardPresenter::UpdateLeaderboard(const std::shared_ptr<States::LeaderboardState>& state)
{
    // The player's name tells an answer from a state that is not filled yet. No name and no
    // characters shows neither the notice nor the preview; a name without characters shows the
    // notice.
    const bool isAnswer = !state->Player.Profile.Name.empty();
    ShowPart(_emptyNotice, isAnswer && state->Characters.empty());
    ShowPart(_preview, !state->Characters.empty());
    _scrollAdapter->SetData(state->Characters);
    _currentUserItemView->SetCurrentUser(state->Player);
    if (!state->Characters.empty())
        ShowCharacter(state->Characters.front());
}

void LeaderboardPresenter::ShowCharacter(const LeaderboardCharacter& character)
{
    for (std::size_t slot = 0; slot < _skills.size(); ++slot)
    {
        // Slots beyond the character's skills count as empty: with 4 views and 3 skills, slot 3 is
        // hidden. A null entry hides its own slot, and the later ones keep their places.
        auto* skill = slot < character.Skills.size() ? character.Skills[slot] : nullptr;
        ShowPart(_skills[slot], skill);
        if (skill)
            _skills[slot]->Init(*skill);
    }
    for (std::size_t slot = 0; slot < _items.size(); ++slot)
    {
        // Worked out like the skills: a missing item leaves a gap instead of moving the next one
        // up.
        const bool isWorn = slot < character.Items.size() && character.Items[slot];
        ShowPart(_items[slot], isWorn);
        if (isWorn)
            _items[slot]->Init(*character.Items[slot]->Config);
    }
    _classInfoView->Init(character.Class);

    ShowPart(_playersView, true);
    _playersView->Initialize(_figureImage, *_mannequinConfig, character.Profile.PlayerType,
                             ItemsOrDefaults(character.Items));
}

// -- the mode

void LeaderboardModeSelectorModel::OnEnabled()
{
    // A state without an inventory leaves the present choice alone. Setting the value here asks
    // for no board; it only changes what the next switch to the class mode will ask for.
    auto handleInventory = [this](auto& state) {
        if (state->Inventory)
            SelectedClass.SetValue(state->Inventory->GetEquippedClassConfig());
    };
    FollowState<States::InventoryState>(handleInventory, _disposeOnDisable);
}

void LeaderboardModeSelectorModel::OnClassSelected(const PlayerClassConfig& selected)
{
    // Only the address is kept, so the config has to outlive the choice.
    SelectedClass.SetValue(&selected);
    AskForBoard(selected.MetaUid);
    ClientApp::Instance().ClientStatistics().ButtonClick("LeaderboardClassSelectedButton", selected.MetaUid);
    ReportScreen(selected.MetaUid);
}

void LeaderboardModeSelectorModel::OnModeChanged(bool classes) const
{
    // Without a chosen class the class mode also asks for the overall board, by the empty id.
    // Going back to the overall mode does not touch SelectedClass, so the next switch to classes
    // asks for the same class again.
    const std::string board = classes && SelectedClass.Value() ? SelectedClass.Value()->MetaUid : "";
    AskForBoard(board);
    ClientApp::Instance().ClientStatistics().ButtonClick(classes ? "LeaderboardClassButton" : "LeaderboardGlobalButton",
                                                         "");
    ReportScreen(board);
}

std::shared_ptr<LeaderboardModeSelectorModel> LeaderboardModeSelectorView::CreateModel()
{
    return std::make_shared<LeaderboardModeSelectorModel>();
}

void LeaderboardModeSelectorView::AwakeImpl()
{
    _leaderboardMode->OnValueChanged().Add({this, &LeaderboardModeSelectorView::OnLeaderboardModeChanged});
    _selectClass->OnClick().Add({this, &LeaderboardModeSelectorView::OnShowClassSelection});
}

void LeaderboardModeSelectorView::OnEnableImpl()
{
    // Set without the event, since the event would send a second request for the overall board and
    // report a click that the player never made.
    _leaderboardMode->SetValueWithoutEvent(false);
    ShowPart(_selectedClassView, false);
}

void LeaderboardModeSelectorView::SubscribeToState(CompositeDisposable& disposables)
{
    // Both a pick in the window and a new inventory reach the label this way, so no handler has to
    // update it.
    disposables.Add(Model().SelectedClass.Subscribe([this](auto* config) { _selectedClassView->Init(config); }));
}

void LeaderboardModeSelectorView::OnLeaderboardModeChanged(bool classes)
{
    ShowPart(_selectedClassView, classes);
    Model().OnModeChanged(classes);
}

void LeaderboardModeSelectorView::OnShowClassSelection()
{
    // The present choice goes along as the initial one. Picking it again closes nothing and calls
    // nothing back.
    UI::ModalWindows::ShowModal<ClassSelectionModalView::Setting>(
        Model().SelectedClass.Value(),
        ClassSelectionModalView::Callback(this, &LeaderboardModeSelectorView::ClassSelectedCallback));
}

// The window calls this with the config of a picked card and not when the selection is empty,
// hence the dereference without a check.
void LeaderboardModeSelectorView::ClassSelectedCallback(const PlayerClassConfig* config)
{
    Model().OnClassSelected(*config);
}

void LeaderboardPresenter::Describe(TypeBuilder<LeaderboardPresenter>& type)
{
    type.Define<SceneBehaviour>({FIELD(_preview), FIELD(_emptyNotice), FIELD(_items, .Required = true),
                                 FIELD(_skills, .Required = true), FIELD(_scrollAdapter, .Required = true),
                                 FIELD(_currentUserItemView, .Required = true), FIELD(_classInfoView, .Required = true),
                                 FIELD(_figureImage, .Required = true), FIELD(_mannequinConfig, .Required = true),
                                 FIELD(_playersView)});
}

void LeaderboardModeSelectorView::Describe(TypeBuilder<LeaderboardModeSelectorView>& type)
{
    // The handlers use these three without a check, so the scene has to supply them.
    type.Define<SceneBehaviour>({FIELD(_leaderboardMode, .Required = true), FIELD(_selectClass, .Required = true),
                                 FIELD(_selectedClassView, .Required = true)});
}

}
