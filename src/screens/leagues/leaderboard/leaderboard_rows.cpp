/*
 * Draws leaderboard rows, keeps one row of the list highlighted and pins the player's own row
 * below it. The highlight is kept in the adapter as an index, not in the rows, and is written to a
 * row whenever that row is bound to an item. Scrolling drives the pinned row: its opacity and the
 * free space at the end of the list both come from one visibility value between the player's place
 * and the rows in view.
 */
#include "screens/leagues/leaderboard/leaderboard_rows.h"

#include "engine/describe/type_builder.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/text_label.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::Leaderboard
{

using namespace Lib::Engine;

void LeaderboardItemView::Init(const LeaderboardItemModel& data)
{
    // The place's own colors come first, then the entry for 0, then the first entry. With entries
    // for 1, 2, 3 and 0, place 2 gets its own and place 7 gets that of 0. The list must not be
    // empty, or at() throws.
    auto colors = std::ranges::find(_colorSettings, data.Place, &LeaderboardPlaceColorSettings::Place);
    if (colors == _colorSettings.end())
        colors = std::ranges::find(_colorSettings, 0, &LeaderboardPlaceColorSettings::Place);
    auto& chosen = colors == _colorSettings.end() ? _colorSettings.at(0) : *colors;
    _background->SetColor(chosen.BackColor);
    _frame->SetColor(chosen.FrameColor);
    _placeBack->SetColor(chosen.PlaceBackColor);

    // A negative place stands for none and is written as a dash.
    WriteValue(_placeText, data.Place < 0 ? "-" : std::to_string(data.Place));
    WriteValue(_nameText, data.Name);
    WriteNumber(_pointsText, data.Points);
    SetIsHighlighted(data.IsHighlighted);
}

void LeaderboardItemView::SetData(const LeaderboardCharacter& character, bool isHighlighted)
{
    Init({character.Profile.Name, character.LeaguePoints, character.Place, isHighlighted});
}

void LeaderboardItemView::SetIsHighlighted(bool isHighlighted) { ShowPart(_editingToggle, isHighlighted); }

// -- the list

static LeaderboardItemView& RowOf(const ItemViewsHolder& holder)
{
    // The root node of each row has to carry a LeaderboardItemView, as the result is not checked.
    return *holder.Root().Node().FindComponent<LeaderboardItemView>();
}

void LeaderboardQorvScrollAdapter::InitializeAdapter()
{
    // Reset before the items are, so that rows bound by the reset already see the new highlight.
    _indexHighlighted = 0;
    ResetItems(_data.Count());
    if (_data.Count() > 0)
        JumpTo(0);
}

void LeaderboardQorvScrollAdapter::UpdateViewsHolder(ItemViewsHolder& holder)
{
    RowOf(holder).SetData(_data[holder.ItemIndex()], holder.ItemIndex() == _indexHighlighted);
}

void LeaderboardQorvScrollAdapter::OnItemClicked(ItemViewsHolder& holder)
{
    // A second click on the highlighted row raises no event.
    if (holder.ItemIndex() == _indexHighlighted)
        return;
    _indexHighlighted = holder.ItemIndex();
    // Only the rows in view are changed here; one that scrolls in later gets its highlight in
    // UpdateViewsHolder.
    for (auto& shown : VisibleHolders())
        RowOf(*shown).SetIsHighlighted(shown->ItemIndex() == _indexHighlighted);
    ItemClicked.Raise(_data[_indexHighlighted]);
}

void LeaderboardQorvScrollAdapter::SetBottomPadding(float percent)
{
    constexpr float least = 10, most = 200;
    auto padding = Padding();
    // Despite its name, percent is a fraction: 0 gives 10, 0.25 gives 57 after truncation, and 1
    // gives 200. Values outside 0 to 1 are clamped first.
    const float bottom = std::trunc(std::lerp(least, most, std::clamp(percent, 0.f, 1.f)));
    // The exchange stores the new value and yields the old one, so the padding is set again only
    // when the whole number has changed, not at each small scroll.
    if (std::exchange(padding.Bottom, bottom) != bottom)
        SetPadding(padding);
}

// -- the pinned row

void LeaderboardCurrentUserItemView::OnCreated()
{
    _scrollAdapter->PositionChanged().Add({this, &LeaderboardCurrentUserItemView::OnScroll});
}

void LeaderboardCurrentUserItemView::SetCurrentUser(const LeaderboardCharacter& user)
{
    // Without a name there is no place, and Visibility then yields 0.
    _place = user.Profile.Name.empty() ? std::nullopt : std::optional(user.Place);
    _itemView->SetData(user, false);
    _canvasGroup->SetAlpha(Visibility());
}

void LeaderboardCurrentUserItemView::OnScroll(double)
{
    const float visibility = Visibility();
    _canvasGroup->SetAlpha(visibility);
    _scrollAdapter->SetBottomPadding(visibility);
}

float LeaderboardCurrentUserItemView::Visibility() const
{
    if (!_place)
        return 0;
    // Either index can be missing, and then the pinned row is fully shown.
    const auto first = _scrollAdapter->FirstVisibleIndex(), last = _scrollAdapter->LastVisibleIndex();
    // Places count from 1 and rows from 0. Place 7 is row 6: with rows 4 to 9 in view its own
    // visibility decides, without the sign; with rows 10 to 15 the result is 1. A place of -1
    // gives -2, which matches no row, so the pinned row stays.
    const int index = *_place - 1;
    return first && last && *first <= index && index <= *last ? std::abs(_scrollAdapter->SignedVisibility(index)) : 1;
}

void LeaderboardPlaceColorSettings::Describe(TypeBuilder<LeaderboardPlaceColorSettings>& type)
{
    type.Define({FIELD(Place), FIELD(BackColor), FIELD(FrameColor), FIELD(PlaceBackColor)});
}

void LeaderboardItemView::Describe(TypeBuilder<LeaderboardItemView>& type)
{
    // Init colors the three images without a check, so they are required.
    type.Define<SceneBehaviour>({FIELD(_background, .Required = true), FIELD(_frame, .Required = true),
                                 FIELD(_placeBack, .Required = true), FIELD(_editingToggle), FIELD(_placeText),
                                 FIELD(_nameText), FIELD(_pointsText), FIELD(_colorSettings)});
}

void LeaderboardQorvScrollAdapter::Describe(TypeBuilder<LeaderboardQorvScrollAdapter>& type)
{
    type.Define<ListAdapter>({});
}

void LeaderboardCurrentUserItemView::Describe(TypeBuilder<LeaderboardCurrentUserItemView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_itemView, .Required = true), FIELD(_canvasGroup, .Required = true),
                                 FIELD(_scrollAdapter, .Required = true)});
}

}
