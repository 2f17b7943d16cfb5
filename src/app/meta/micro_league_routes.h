/*
 * Carries the results of a micro-league from the code that opens a route to the screen that shows
 * them. The routes without stages differ in whether they have a reward; those with stages share a
 * base and are told apart by their type. Each can be made without arguments, and then the
 * descriptions in register_routes.cpp offer just Player to be filled in. Leagues and rewards have
 * to be passed by code.
 */
#pragma once

// The screens that tell how a micro-league has ended.

#include "app/meta/leaderboard_item_model.h"
#include "config/forward.h"
#include "config/meta/micro_league_with_stages_config.h"
#include "ui/routing/ui_route.h"

namespace App::Client::Meta::Routes
{

using Lib::Engine::UI::Routing::IUIRoute;
using Mechanic::Battle::Impl::Shared::Configs::CrateConfig;
using Mechanic::MicroLeague::MicroLeagueWithStage;
using Views::Leaderboard::LeaderboardItemModel;

struct MetaMicroLeaguesRewardRoute final : IUIRoute
{
    LeaderboardItemModel Player;
    // Not owned, so the crate has to live as long as the route is used. Null if none was given,
    // which a reader has to expect.
    const CrateConfig* Reward;

    explicit MetaMicroLeaguesRewardRoute(LeaderboardItemModel player = {}, const CrateConfig* reward = nullptr)
        : Player(std::move(player)),
          Reward(reward)
    {}

    static void Describe(Lib::Engine::TypeBuilder<MetaMicroLeaguesRewardRoute>& type);
};

// That there is no reward is told by the type itself, not by a null pointer as in the route above.
struct MetaMicroLeaguesNoRewardRoute final : IUIRoute
{
    LeaderboardItemModel Player;

    explicit MetaMicroLeaguesNoRewardRoute(LeaderboardItemModel player = {}) : Player(std::move(player)) {}

    static void Describe(Lib::Engine::TypeBuilder<MetaMicroLeaguesNoRewardRoute>& type);
};

// What the outcomes with stages have in common. It is entered in the type table as a base but not
// registered as a route.
struct AMetaMicroLeaguesWithStagesRewardRoute : IUIRoute
{
    MicroLeagueWithStage NewLeague;
    LeaderboardItemModel Player;

    explicit AMetaMicroLeaguesWithStagesRewardRoute(MicroLeagueWithStage newLeague = {},
                                                    LeaderboardItemModel player = {})
        : NewLeague(std::move(newLeague)),
          Player(std::move(player))
    {}

    static void Describe(Lib::Engine::TypeBuilder<AMetaMicroLeaguesWithStagesRewardRoute>& type);
};

// The only outcome with stages that carries a reward and a second league beside the new one.
struct MetaMicroLeaguesWithStagesRewardUpRoute final : AMetaMicroLeaguesWithStagesRewardRoute
{
    const CrateConfig* Reward;
    // Passed as the last argument, while the new league is the first. Both have the same type, so
    // swapping them would compile without a word.
    MicroLeagueWithStage CurrentLeague;

    explicit MetaMicroLeaguesWithStagesRewardUpRoute(MicroLeagueWithStage newLeague = {},
                                                     LeaderboardItemModel player = {},
                                                     const CrateConfig* reward = nullptr,
                                                     MicroLeagueWithStage currentLeague = {})
        : AMetaMicroLeaguesWithStagesRewardRoute(std::move(newLeague), std::move(player)),
          Reward(reward),
          CurrentLeague(std::move(currentLeague))
    {}

    static void Describe(Lib::Engine::TypeBuilder<MetaMicroLeaguesWithStagesRewardUpRoute>& type);
};

// Adds nothing to its base but a type of its own. It takes the base's arguments: the new league,
// then the player.
struct MetaMicroLeaguesWithStagesRewardStaysRoute final : AMetaMicroLeaguesWithStagesRewardRoute
{
    using AMetaMicroLeaguesWithStagesRewardRoute::AMetaMicroLeaguesWithStagesRewardRoute;

    static void Describe(Lib::Engine::TypeBuilder<MetaMicroLeaguesWithStagesRewardStaysRoute>& type);
};

struct MetaMicroLeaguesWithStagesRewardDownRoute final : AMetaMicroLeaguesWithStagesRewardRoute
{
    using AMetaMicroLeaguesWithStagesRewardRoute::AMetaMicroLeaguesWithStagesRewardRoute;

    static void Describe(Lib::Engine::TypeBuilder<MetaMicroLeaguesWithStagesRewardDownRoute>& type);
};

}
