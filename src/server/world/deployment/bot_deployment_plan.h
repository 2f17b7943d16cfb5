#pragma once

#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/model/character_profile.h"
#include "config/ab/feature_switcher.h"
#include "config/bots/bot_spawn_strategy.h"
#include "config/forward.h"
#include "engine/base/guid.h"
#include "engine/base/random.h"

#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{
struct BotBankElement;
class BotsBankConfig;
class IBaseStats;
}

namespace Mechanic::Battle::Impl::Server
{

namespace Teams
{
class TeamIdProvider;
}

// Picks the makers of bots that are about as strong as the battle's humans.
class BotGenerator
{
public:
    BotGenerator(double averagePlayerMmr, const Shared::Configs::BotsBankConfig& bank);

    // mostly near the average, on either side of it
    double GetTargetPoints();
    const Shared::Configs::BotBankElement& GetNearestBotGenerator();

private:
    const double _averagePlayerMmr;
    const Shared::Configs::BotsBankConfig& _botsBankConfig;
    Lib::Engine::RandomStream _random;
};

// A bot that is to come.
struct BotDeploymentRecord
{
    // seconds after the battle was made; for who follows a leader, after the leader's deployment
    float Time = 0;
    // only without teams
    Shared::Configs::DeploymentStrategy Strategy{};
    const Shared::Configs::BotGeneratorConfig* BotGeneratorConfig = nullptr;
    // of the bank's choice, even if that was ignored
    float FamePoints = 0;

    Shared::Component::Inventory::PlayerClassComponent Class{};
    Shared::Component::Inventory::EquippedItems EquippedItems{};
    std::vector<Shared::Component::Inventory::Card> Skills;

    Lib::Engine::Guid BotGuid;
    std::int32_t TeamId = 0;
    bool BotInHumanTeam = false;
    Profile::Model::CharacterProfile Profile;

    const Shared::Configs::IBaseStats& BaseStats() const;
};

// The bots of a battle by their times: so many, or as many as the scenario's strategies have. They join the teams.
std::vector<BotDeploymentRecord> PlanBotDeployments(const Shared::Configs::ScenarioConfig& scenario,
                                                    Teams::TeamIdProvider& teams, std::int32_t botAmount,
                                                    float averagePlayerMmr,
                                                    const App::Client::Shared::ABTesting::FeatureSwitcher& features);

}
