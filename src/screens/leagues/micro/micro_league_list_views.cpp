/*
 * Fills the blocks and rows of the micro-league lists and finds out whether the player's own row
 * is out of view. A block writes its heading and hands its players on to a list view. The row of
 * the current player registers its rectangle with the detector found above it in the scene, and
 * the detector compares that rectangle with its own at each update.
 */
#include "screens/leagues/micro/micro_league_list_views.h"

#include "config/meta/crate_config.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/text_label.h"
#include "screens/view_parts.h"

namespace App::Client::Meta::Views::MicroLeagues
{

using namespace Lib::Engine;

void DetectItemBelowViewport::RemoveItem(Ref<RectTransform> item)
{
    // A row may sign off after another has taken its place. If B was set after A, the removal of A
    // must leave B followed.
    if (_item == item)
        _item = nullptr;
}

void DetectItemBelowViewport::OnUpdate()
{
    if (!_item)
        return _isBelow.SetValue(true);
    const auto view = RectOf(*this).WorldRect(), item = _item->WorldRect();
    // A row that touches an edge still counts as in view. For a view from 0 to 100 and a row 20
    // high, Y of -20 or 100 gives false, and -21 or 101 gives true.
    _isBelow.SetValue(item.Y + item.Height < view.Y || item.Y > view.Y + view.Height);
}

void CrateRewardView::Init(const CrateRewardData& data)
{
    // Set in both cases, so that a reused view also learns that it has no crate now. The icon and
    // the action are then left as they were.
    _isExists.Init(data.Crate != nullptr);
    if (!data.Crate)
        return;
    _crateIcon.Init(data.Crate->LeagueChestIcon);
    // The data is copied into the action, because the reference is gone by the time of the click.
    _showContents.Init([data] { data.ShowCrateInfo(data.Crate); });
}

void LeaderboardItemWrapperView::Init(const LeaderboardItemModelWrapper& row)
{
    _view->Init(row.ItemModel);
    // Has to follow Init, which sets the highlight from the item's own flag.
    _view->SetIsHighlighted(row.IsCurrentPlayer);
    // The flag is also stored, for OnEnabled to register the row again.
    Register(_isCurrentPlayer = row.IsCurrentPlayer);
    if (_rewardView)
        _rewardView->Init(row.Reward);
}

void LeaderboardItemWrapperView::Register(bool isFollowed)
{
    // The old registration goes first in each case, so a row reused for another player is no
    // longer followed. Without a detector above, nothing is registered.
    if (const auto before = std::exchange(_detector, nullptr))
        before->RemoveItem(&RectOf(*this));
    if (isFollowed && (_detector = Node().FindComponentAbove<DetectItemBelowViewport>()))
        _detector->SetItem(&RectOf(*this));
}

// "Places 4 to 10"
static void WritePlaces(const Ref<TextLabel>& label, const MicroLeagueConfig::RewardInterval& interval)
{
    const auto from = std::to_string(interval.From), to = std::to_string(interval.To);
    // 1 to 1 takes the first text, 2 to 3 the second and 4 to 10 the third. Any two neighbouring
    // places take the second, so 5 to 6 fills [PLACE_2] with 5.
    if (interval.To == interval.From)
        WriteText(label, Wrapped("microseason.top_1"), {{"[PLACE]", from}});
    else if (interval.To == interval.From + 1)
        WriteText(label, Wrapped("microseason.top_2"), {{"[PLACE_2]", from}, {"[PLACE_3]", to}});
    else
        WriteText(label, Wrapped("microseason.top_interval"), {{"[PLACE_FROM]", from}, {"[PLACE_TO]", to}});
}

void BlockView::Init(const MicroLeaguesModel::Block& block)
{
    ShowPart(_header, block.HasReward());
    // Without a crate these parts keep their earlier content; the players are filled either way.
    if (auto* crate = block.RewardInterval.Crate)
    {
        _crate->Init({crate, block.OnCrateClicked});
        WriteKey(_chestName, crate->Title());
        WritePlaces(_place, block.RewardInterval);
    }
    _players->Init(block.Players);
}

void StagedBlockView::Init(const MicroLeaguesWithStagesModel::Block& block)
{
    WriteKey(_text, block.TextKey);
    // The enum's numeric value goes to the scene, so renumbering its members would change what is
    // shown.
    _outcome.Init(std::to_underlying(block.Outcome));
    _players->Init(block.Players);
}

void DetectItemBelowViewport::Describe(TypeBuilder<DetectItemBelowViewport>& type) { type.Define<SceneBehaviour>({}); }

void CrateRewardView::Describe(TypeBuilder<CrateRewardView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_isExists), FIELD(_crateIcon), FIELD(_showContents)});
}

void LeaderboardItemWrapperView::Describe(TypeBuilder<LeaderboardItemWrapperView>& type)
{
    // The reward is optional, and Init checks for it.
    type.Define<SceneBehaviour>({FIELD(_view, .Required = true), FIELD(_rewardView)});
}

void BlockView::Describe(TypeBuilder<BlockView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_crate, .Required = true), FIELD(_chestName), FIELD(_place),
                                 FIELD(_players, .Required = true), FIELD(_header)});
}

void StagedBlockView::Describe(TypeBuilder<StagedBlockView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_text), FIELD(_outcome), FIELD(_players, .Required = true)});
}

void LeaderboardListMicroLeaguesAdapter::Describe(TypeBuilder<LeaderboardListMicroLeaguesAdapter>& type)
{
    type.Define<ListAdapter>({});
}

void LeaderboardListMicroLeaguesWithStagesAdapter::Describe(
    TypeBuilder<LeaderboardListMicroLeaguesWithStagesAdapter>& type)
{
    type.Define<ListAdapter>({});
}

}
