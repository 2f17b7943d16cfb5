/*
 * Declares what a micro-league list is made of: adapters for lists of blocks, blocks with a
 * heading and players, and rows that join a leaderboard row with an optional crate. Data comes in
 * through Init at each level, and a view can be filled again with other data. The current player's
 * row also signs on with the detector while it is enabled, which is how IsBelow learns of it.
 */
#pragma once

#include "screens/leagues/leaderboard/leaderboard_rows.h"
#include "screens/leagues/micro/micro_leagues_models.h"
#include "ui/lists/dynamic_list_view.h"
#include "ui/lists/initializable_list_adapter.h"

// The blocks and rows of both screens of the micro-league.

namespace App::Client::Meta::Views::MicroLeagues
{

// On a list's viewport: whether the row that it follows is wholly out of view, on either side, or not built.
class DetectItemBelowViewport final : public SceneBehaviour
{
public:
    const Lib::Engine::ReadOnlyObservableValue<bool>& IsBelow() const { return _isBelow; }

    // One row is followed at a time, so this replaces the one before. IsBelow changes at the next
    // update, not here.
    void SetItem(Ref<RectTransform> item) { _item = item; }
    // Has no effect when another row is followed by now.
    void RemoveItem(Ref<RectTransform> item);

    static void Describe(TypeBuilder<DetectItemBelowViewport>& type);

private:
    void OnUpdate() override;

    Ref<RectTransform> _item;
    // Starts with the value that an update gives when there is no row.
    Lib::Engine::ObservableValue<bool> _isBelow{true};
};

// A crate's icon with an action that shows its contents. Data without a crate is valid and marks
// the view as having none.
class CrateRewardView final : public SceneBehaviour, public UI::IInitializable<CrateRewardData>
{
public:
    void Init(const CrateRewardData& data) override;

    static void Describe(TypeBuilder<CrateRewardView>& type);

private:
    UI::BoolInitializableRef _isExists;
    UI::SpriteInitializableRef _crateIcon;
    UI::ActionInitializableRef _showContents;
};

// A leaderboard row that may carry a reward. Init can turn it into another player's row, so the
// registration with the detector is renewed there as well as on enabling and disabling.
class LeaderboardItemWrapperView final : public SceneBehaviour, public UI::IInitializable<LeaderboardItemModelWrapper>
{
public:
    void Init(const LeaderboardItemModelWrapper& row) override;

    static void Describe(TypeBuilder<LeaderboardItemWrapperView>& type);

private:
    // Uses the flag of the last Init; before the first one it is false and nothing is registered.
    void OnEnabled() override { Register(_isCurrentPlayer); }
    // Leaves _isCurrentPlayer as it is, so that the next enabling can register the row again.
    void OnDisabled() override { Register(false); }
    void Register(bool isFollowed);

    Ref<Leaderboard::LeaderboardItemView> _view;
    Ref<CrateRewardView> _rewardView;
    bool _isCurrentPlayer = false;
    // Set only while the row is registered, and kept so that the removal goes to the same
    // detector.
    Ref<DetectItemBelowViewport> _detector;
};

// The rows of some places, below their crate.
class BlockView final : public SceneBehaviour, public UI::IInitializable<MicroLeaguesModel::Block>
{
public:
    void Init(const MicroLeaguesModel::Block& block) override;

    static void Describe(TypeBuilder<BlockView>& type);

private:
    Ref<CrateRewardView> _crate;
    Ref<TextLabel> _chestName;
    Ref<TextLabel> _place;
    Ref<UI::View::DynamicListView> _players;
    // Shown only for a block with a reward.
    Ref<SceneNode> _header;
};

// The rows that move up, stay or move down.
class StagedBlockView final : public SceneBehaviour, public UI::IInitializable<MicroLeaguesWithStagesModel::Block>
{
public:
    void Init(const MicroLeaguesWithStagesModel::Block& block) override;

    static void Describe(TypeBuilder<StagedBlockView>& type);

private:
    Ref<TextLabel> _text;
    UI::IntInitializableRef _outcome; // 0 up, 1 stay, 2 down
    Ref<UI::View::DynamicListView> _players;
};

// Fixes the block type of the generic adapter and gives it a Describe of its own; it adds no
// fields or behaviour.
class LeaderboardListMicroLeaguesAdapter final : public UI::Zqa::InitializableListAdapter<MicroLeaguesModel::Block>
{
public:
    static void Describe(TypeBuilder<LeaderboardListMicroLeaguesAdapter>& type);
};

// The same for blocks with stages.
class LeaderboardListMicroLeaguesWithStagesAdapter final
    : public UI::Zqa::InitializableListAdapter<MicroLeaguesWithStagesModel::Block>
{
public:
    static void Describe(TypeBuilder<LeaderboardListMicroLeaguesWithStagesAdapter>& type);
};

}
