#pragma once

#include "meta/states/league_state.h"
#include "screens/leagues/leaderboard/class_filter.h"
#include "ui/views/stateful_ui_component.h"

namespace App::Client::Meta::Views
{

// Begins at the ladder that the route names, or else at the worn class's.
class MetaLeagueModeSelectorModel final : public UI::IUIComponentModel
{
public:
    Leaderboard::ClassSelectionModel ClassSelection;

    void OnEnabled() override;
    void OnDisabled() override;
    void Dispose() override {}

private:
    Lib::Engine::CompositeDisposable _disposeOnDisable;
};

// The cards beside the strip. A ladder that is picked by hand fills once and is marked as seen at once; the one of
// the entry only when the screen is left.
class MetaLeagueModeSelectorView final : public UI::StatefulUIComponent<MetaLeagueModeSelectorModel>
{
public:
    std::size_t CardCount() const { return _availableClassViews.size(); }

    static void Describe(TypeBuilder<MetaLeagueModeSelectorView>& type);

private:
    std::shared_ptr<MetaLeagueModeSelectorModel> CreateModel() override;
    void StartImpl() override;
    void SubscribeToState(Lib::Engine::CompositeDisposable& disposables) override;
    void OnDisableImpl() override { _selectedClassMetaUid.reset(); }

    void Reenter();
    void OnSelectedClassChanged(const std::optional<MetaInventoryPlayerClass>& selected);
    void ShowLeague(const std::string& playerClassMetaUid);

    Ref<Button> _globalLeagueButton;
    Ref<Image> _globalLeagueIcon;
    Ref<SceneNode> _globalLeagueSelected;
    std::vector<Ref<PlayerClassListItemView>> _availableClassViews;

    std::optional<std::string> _selectedClassMetaUid;
    bool _playerInput = false;
};

}
