/*
 * Answers what a finishing place earns in lootpoints and league points, and puts a player, a
 * monster or a death zone on a stage. Points are found by squad size, for league points also by
 * league, and then by a range of places; a failed search throws. After loading, ValidateRewards
 * rewrites the ranges so that they adjoin, and the search relies on that. The Create methods
 * choose a model and a pose and leave the placing to PutOnStage.
 */
#include "config/meta/reward_config.h"

#include "battle/actors/actor_config.h"
#include "battle/foundation/model/view_templates.h"
#include "config/ab/ab_config.h"
#include "config/items/mannequin_config.h"
#include "config/meta/league_config.h"
#include "core/logging/debug_logger.h"
#include "engine/base/error.h"
#include "engine/base/format.h"
#include "engine/describe/type_builder.h"
#include "engine/render/sprite.h"
#include "engine/scene/copying.h"
#include "engine/scene/scene_node.h"
#include "engine/scene/transform.h"
#include "engine_support/scene/layer_holder.h"
#include "engine_support/scene/scene_node_extension.h"

#include <algorithm>

namespace Mechanic::Battle::Impl::Shared::Configs
{

using Lib::Engine::Format;
using Lib::Engine::InvalidOperationError;
using Lib::Engine::SceneNode;
using Lib::Engine::TypeBuilder;

// The size must match exactly; no nearby mode is used instead. The result refers into the config,
// so it must not outlive the config or a change to its list of modes.
static const RewardConfig::GameModeRewards& ModeOf(const RewardConfig& config, int squadCapacity)
{
    auto mode = std::ranges::find(config.Rewards, squadCapacity, &RewardConfig::GameModeRewards::SquadCapacity);
    if (mode == config.Rewards.end())
        throw InvalidOperationError(Format("There are no rewards for squads of {0}.", squadCapacity));
    return *mode;
}

// Both ends of a range belong to it. With ranges 1 to 2 and 3 to 5, place 2 gets the points of the
// first and place 3 those of the second.
static std::int32_t PointsOf(const std::vector<RewardConfig::PointsForPlace>& points, int place)
{
    for (auto& entry : points)
        if (entry.FromPlace <= place && place <= entry.ToPlace)
            return entry.Lootpoints;
    throw InvalidOperationError(Format("There is no reward for place {0}.", place));
}

std::int32_t RewardConfig::GetLootpoints(int squadCapacity, int place) const
{
    return PointsOf(ModeOf(*this, squadCapacity).LootpointRewards, place);
}

std::int32_t RewardConfig::GetLeaguePoints(int squadCapacity, std::string_view leagueId, int place) const
{
    // The first entry for the league decides. If its points don't cover the place, PointsOf throws
    // and a later entry for the same league isn't tried.
    for (auto& reward : ModeOf(*this, squadCapacity).LeagueRewards)
        if (reward.League == leagueId)
            return PointsOf(reward.Points, place);
    throw InvalidOperationError(Format("There are no rewards for the league {0}.", leagueId));
}

static SceneNode& PutOnStage(const SceneNode* blueprint, SceneNode& place, const RewardKillerSettings& pose)
{
    // Checked before anything is touched, so a config without a blueprint leaves the stage as it
    // was.
    if (!blueprint)
        throw Lib::Engine::ArgumentNullError("blueprint");

    auto& model = Instantiate(*blueprint, &place);
    // Must come after Instantiate: the call works down from the place, and only then is the new
    // model below it. Otherwise the model would keep the layer of its blueprint.
    SetLayerRecursively(place, Lib::Engine::LayerHolder::CLIENT_PLAYERS_LAYER);
    // The pose is set on the place and not on the model, so whatever else hangs below the place
    // moves along.
    place.GetTransform().SetPosition(pose.Position);
    place.GetTransform().SetEuler(pose.Rotation);
    return model;
}

SceneNode& RewardConfig::CreatePlayer(SceneNode& mannequinPlace, bool isMale) const
{
    // Unlike the other two Create methods, this one hands the new model back, so the caller can go
    // on working with it.
    return PutOnStage(MannequinConfig->GetMannequin(isMale).Get(), mannequinPlace, {PlayerPosition, PlayerRotation});
}

void RewardConfig::CreateMonster(SceneNode& mannequinPlace, const Actor::ActorConfig& actorConfig) const
{
    const SceneNode* model = actorConfig.Blueprint.Get();
    // A VfxMannequin on the blueprint can name another model to show. Without the component, or
    // with none set in it, the actor's own blueprint is used. A missing blueprint skips this
    // search and is reported by PutOnStage.
    if (auto view = model ? model->FindComponent<VfxMannequin>() : nullptr; view && view->Mannequin)
        model = view->Mannequin.Get();

    // A monster family without a pose of its own gets the default one.
    const auto* pose = KillerSettings.Find(actorConfig.MonsterFamily);
    PutOnStage(model, mannequinPlace, pose ? *pose : DefaultSettings);
}

void RewardConfig::CreateDeathZone(SceneNode& mannequinPlace) const
{
    PutOnStage(DeathZoneBlueprint.Get(), mannequinPlace, {DeathZonePosition, DeathZoneRotation});
}

// Derives each ToPlace from the next entry's start, so whatever the data holds there is
// overwritten. Starts of 6, 1 and 3 are sorted and become 1 to 2, 3 to 5 and 6 to NUM_PLACES.
void RewardConfig::ValidatePoints(std::vector<PointsForPlace>& points)
{
    // front and back must not be called on an empty list. It stays empty, and a later search in it
    // throws.
    if (points.empty())
        return;
    // Of two entries with the same start the earlier gets an end below its start and matches
    // nothing, so the later one counts. The stable sort makes that the later one in the data.
    std::ranges::stable_sort(points, {}, &PointsForPlace::FromPlace);
    // Works only on the sorted list, where the front has the lowest start. A table that begins at
    // 2 thereby gives its first points to place 1 as well.
    points.front().FromPlace = 1;
    for (std::size_t i = 1; i < points.size(); ++i)
        points[i - 1].ToPlace = points[i].FromPlace - 1;
    points.back().ToPlace = LeagueConfig::League::NUM_PLACES;
}

// Each list is treated by itself, so leagues and modes may divide the places differently.
void RewardConfig::ValidateRewards()
{
    for (auto& mode : Rewards)
    {
        ValidatePoints(mode.LootpointRewards);
        for (auto& league : mode.LeagueRewards)
            ValidatePoints(league.Points);
    }
}

std::string RewardConfig::GameModeRewards::GameModeName() const
{
    constexpr const char* names[] = {"Solo", "Duo", "Trio"};
    // Guards the index: 1 gives names[0], Solo, and 3 gives names[2], Trio, while 0 or 4 would
    // read outside the array.
    if (SquadCapacity >= 1 && SquadCapacity <= 3)
        return names[SquadCapacity - 1];
    // An unknown size is only logged here, while the search for points throws on a size that it
    // can't find.
    Lib::Engine::Logging::DebugLogger::LogError(Format("Unknown team mode with {0} players", SquadCapacity));
    return "Unknown";
}

void RewardKillerSettings::Describe(TypeBuilder<RewardKillerSettings>& type)
{
    type.Define({FIELD(Position), FIELD(Rotation)});
}

void RewardConfig::PointsForPlace::Describe(TypeBuilder<RewardConfig::PointsForPlace>& type)
{
    type.Define({FIELD(FromPlace), FIELD(ToPlace, .Json = "_toPlace"), FIELD(Lootpoints)});
}

void RewardConfig::LeagueReward::Describe(TypeBuilder<RewardConfig::LeagueReward>& type)
{
    type.Define({FIELD(League), FIELD(Points)});
}

void RewardConfig::GameModeRewards::Describe(TypeBuilder<RewardConfig::GameModeRewards>& type)
{
    type.Define({FIELD(SquadCapacity, .Former = "TeamSize"), FIELD(LootpointRewards), FIELD(LeagueRewards)});
}

void RewardConfig::Describe(TypeBuilder<RewardConfig>& type)
{
    type.Define<Asset, IABConfig>({
        FIELD(LootBoxCap),
        FIELD(LootBoxCostInLootpoints),
        FIELD(PremiumPassLootpointBonusMult,
              .Tooltip = "How much lootpoints will player receive if premium pass is purchased"),
        FIELD(Rewards),
        FIELD(DeathZonePosition, .Json = "_deathZonePosition"),
        FIELD(DeathZoneRotation, .Json = "_deathZoneRotation"),
        FIELD(DeathZoneBlueprint, .Json = "_deathZoneBlueprint"),
        FIELD(PlayerPosition, .Json = "_playerPosition"),
        FIELD(PlayerRotation, .Json = "_playerRotation"),
        FIELD(MannequinConfig, .Json = "_mannequinConfig"),
        FIELD(KillerSettings, .Json = "_rewardKillerSettings"),
        FIELD(DefaultSettings, .Json = "_defaultSettings"),
    });
    // The ranges depend on neighbouring entries, so they can be worked out only when the whole
    // list is loaded.
    type.AfterLoad<&RewardConfig::ValidateRewards>();
}

}
