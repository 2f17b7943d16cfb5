#pragma once

#include "config/bots/i_bot_consideration.h"
#include "engine/assets/asset.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{

class BotPreferences;

// Goals stand with the bots' minds, which configs don't know.
class ABotGoal : public Lib::Engine::Asset
{
public:
    static void Describe(Lib::Engine::TypeBuilder<ABotGoal>& type);

protected:
    ABotGoal() = default;
};

struct BotGoalsGroup
{
    std::string Name; // for authors
    // While it yields 0 the group is passed over. There need be none.
    std::unique_ptr<Server::Bots::IBotConsideration> EnableGroupConsideration;
    std::vector<ABotGoal*> Goals;

    static void Describe(Lib::Engine::TypeBuilder<BotGoalsGroup>& type);
};

struct BotPreferencesWithWeight
{
    std::uint32_t Weight = 1;
    BotPreferences* Preferences = nullptr;

    std::uint32_t GetWeight() const { return Weight; }

    static void Describe(Lib::Engine::TypeBuilder<BotPreferencesWithWeight>& type);
};

// What a bot strives for.
class BotPreset : public Lib::Engine::Asset
{
public:
    // the most urgent first
    std::vector<BotGoalsGroup> GoalsGroups;
    std::vector<BotPreferencesWithWeight> PreferencesVariants;

    // Each as often as its weight says; none without weights.
    BotPreferences* GetRandomBotPreferences() const;

    static void Describe(Lib::Engine::TypeBuilder<BotPreset>& type);
};

}
