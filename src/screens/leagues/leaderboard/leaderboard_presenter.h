/*
 * Declares the leaderboard screen and its mode switch as two components that hold no pointer to
 * each other. The presenter only reads the league state and draws it. In the switch, the view
 * turns toggle, button and window events into calls on its model, and the model keeps the chosen
 * class, sends the requests and reports to the statistics.
 */
#pragma once

#include "app/meta/meta_routes.h"
#include "screens/leagues/leaderboard/class_filter.h"
#include "screens/leagues/leaderboard/leaderboard_rows.h"
#include "screens/main/preview/start_classes_players_view.h"
#include "ui/views/stateful_ui_component.h"

namespace Lib::Engine
{
class SceneInstance;
class Toggle;
}

namespace App::Client::Meta::Views
{
class MetaIconView;
}

namespace App::Client::Meta::Views::Leaderboard
{

// The best players, and what the highlighted one wears. It asks for the overall board at each visit.
class LeaderboardPresenter final : public SceneBehaviour, public UI::Routing::IUIRouteView<Routes::MetaLeaderboardRoute>
{
public:
    // The route's data is not used; each call takes the list back to its first row.
    void Init(const std::shared_ptr<Routes::MetaLeaderboardRoute>&) override { _scrollAdapter->InitializeAdapter(); }

    static void Describe(TypeBuilder<LeaderboardPresenter>& type);

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

    void UpdateLeaderboard(const std::shared_ptr<States::LeaderboardState>& state);
    // Serves both the first character of a new board and a click on a row.
    void ShowCharacter(const LeaderboardCharacter& character);

    Ref<SceneNode> _preview;
    Ref<SceneNode> _emptyNotice;
    // One view for each slot, matched by index with the character's Items; entries beyond the last
    // view are not shown. The same goes for _skills.
    std::vector<Ref<MetaIconView>> _items;
    std::vector<Ref<MetaIconView>> _skills;
    Ref<LeaderboardQorvScrollAdapter> _scrollAdapter;
    Ref<LeaderboardCurrentUserItemView> _currentUserItemView;
    Ref<PlayerClassInfoView> _classInfoView;
    Ref<RawImage> _figureImage;
    Ref<Configs::MannequinConfig> _mannequinConfig;
    Ref<StartClassesPlayersView> _playersView; // the scene names it

    Lib::Engine::SceneInstance* _clearedScene = nullptr; // which has no haze meanwhile; it may be gone
    // Has a meaning only while _clearedScene is set.
    bool _wasHazy = false;
    Unsubscriber _unsubOnDisable;
};

// Which class's board is asked for in the mode of classes. Each inventory sets it to the worn one.
class LeaderboardModeSelectorModel final : public UI::IUIComponentModel
{
public:
    // Null until there is an inventory, and not owned. A pick in the window replaces it until the
    // next inventory state.
    Lib::Engine::ObservableValue<const PlayerClassConfig*> SelectedClass;

    void OnClassSelected(const PlayerClassConfig& selected);
    // Const because the mode is not stored here: the toggle in the view holds it.
    void OnModeChanged(bool classes) const;

    void OnEnabled() override;
    // The chosen class survives this; only the inventory is no longer followed.
    void OnDisabled() override { _disposeOnDisable.UnsubscribeAll(); }
    void Dispose() override {}

private:
    Unsubscriber _disposeOnDisable;
};

// The toggle between the overall and the class board, with the button that opens the class window.
class LeaderboardModeSelectorView final : public UI::StatefulUIComponent<LeaderboardModeSelectorModel>
{
public:
    static void Describe(TypeBuilder<LeaderboardModeSelectorView>& type);

private:
    std::shared_ptr<LeaderboardModeSelectorModel> CreateModel() override;
    void AwakeImpl() override;
    void OnEnableImpl() override;
    void SubscribeToState(Lib::Engine::CompositeDisposable& disposables) override;

    void OnLeaderboardModeChanged(bool classes);
    void OnShowClassSelection();
    // The config must not be null.
    void ClassSelectedCallback(const PlayerClassConfig* config);

    Ref<Lib::Engine::Toggle> _leaderboardMode;
    Ref<Button> _selectClass;
    // Hidden in the overall mode, yet kept up to date, so it is right as soon as it is shown.
    Ref<PlayerClassInfoView> _selectedClassView;
};

}
