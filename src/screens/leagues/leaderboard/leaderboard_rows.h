#pragma once

#include "app/meta/micro_league_routes.h"
#include "engine/ui/lists/data_list.h"
#include "meta/states/league_state.h"
#include "screens/names.h"
#include "ui/views/initializable_ref.h"

namespace App::Client::Meta::Views::Leaderboard
{

using LeaderboardCharacter = States::LeaderboardState::LeaderboardCharacter;

struct LeaderboardPlaceColorSettings
{
    std::int32_t Place = 0; // 0 for all others
    Lib::Engine::Color BackColor;
    Lib::Engine::Color FrameColor;
    Lib::Engine::Color PlaceBackColor;

    static void Describe(TypeBuilder<LeaderboardPlaceColorSettings>& type);
};

// Place, name and points; also in the micro-league.
class LeaderboardItemView final : public SceneBehaviour, public UI::IInitializable<LeaderboardItemModel>
{
public:
    void Init(const LeaderboardItemModel& data) override;
    void SetData(const LeaderboardCharacter& character, bool isHighlighted);
    void SetIsHighlighted(bool isHighlighted);

    static void Describe(TypeBuilder<LeaderboardItemView>& type);

private:
    Ref<Image> _background;
    Ref<Image> _frame;
    Ref<Image> _placeBack;
    Ref<Image> _editingToggle;
    Ref<TextLabel> _placeText;
    Ref<TextLabel> _nameText;
    Ref<TextLabel> _pointsText;
    std::vector<LeaderboardPlaceColorSettings> _colorSettings;
};

// The list of the best players, of which one is highlighted.
class LeaderboardQorvScrollAdapter final : public Lib::Engine::ListAdapter
{
public:
    Lib::Engine::EventList<const LeaderboardCharacter&> ItemClicked;

    // back to the first row
    void InitializeAdapter();

    // The highlight keeps its index.
    void SetData(std::vector<LeaderboardCharacter> characters) { _data.Reset(std::move(characters)); }

    // room for the pinned row: 0 to 1
    void SetBottomPadding(float percent);

    static void Describe(TypeBuilder<LeaderboardQorvScrollAdapter>& type);

private:
    void UpdateViewsHolder(Lib::Engine::ItemViewsHolder& holder) override;
    void OnItemClicked(Lib::Engine::ItemViewsHolder& holder) override;

    Lib::Engine::DataList<LeaderboardCharacter> _data{*this};
    int _indexHighlighted = 0;
};

// The player's row below the list. It fades while his row in the list is in view.
class LeaderboardCurrentUserItemView final : public SceneBehaviour
{
public:
    // one without a name is hidden
    void SetCurrentUser(const LeaderboardCharacter& user);

    static void Describe(TypeBuilder<LeaderboardCurrentUserItemView>& type);

private:
    void OnCreated() override;
    void OnScroll(double);
    float Visibility() const;

    Ref<LeaderboardItemView> _itemView;
    Ref<CanvasGroup> _canvasGroup;
    Ref<LeaderboardQorvScrollAdapter> _scrollAdapter;
    std::optional<int> _place;
};

}
