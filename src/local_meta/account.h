#pragma once

#include "battle/foundation/model/character_profile.h"
#include "engine/base/guid.h"
#include "engine/base/ordered_map.h"
#include "local_meta/namespaces.h"
#include "net/meta/protocol/inventory_api.h"
#include "net/meta/protocol/meta_loot.h"
#include "net/meta/protocol/micro_league_api.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// All that the rules know of one player. It is stored as JSON under the names of its members, so these must stay.
// Times are Unix seconds of the calendar clock. Configs are named by their ids and may have vanished since.
namespace App::LocalMeta
{

using Loot = std::vector<Models::MetaLoot>;

struct Ladder
{
    std::int32_t Points = 0;
    std::int32_t MaxPoints = 0;
    std::vector<std::string> RewardsReceived; // ids of stages

    static void Describe(Lib::Engine::TypeBuilder<Ladder>& type);
};

struct TaskProgress
{
    std::int64_t WindowStart = 0; // it counts for this window only
    std::int32_t Current = 0;
    bool IsClaimed = false;

    static void Describe(Lib::Engine::TypeBuilder<TaskProgress>& type);
};

// One lap of a season.
struct PassProgress
{
    std::string Season;
    std::int64_t LapStart = 0;
    std::int32_t Points = 0;
    bool HasPremium = false;
    Lib::Engine::Map<std::string, Loot> Rewards;       // what each one that was taken gave
    Lib::Engine::Map<std::string, TaskProgress> Tasks; // by slot
    Loot PreviousSeasonLoot;                           // given, but not yet reported

    static void Describe(Lib::Engine::TypeBuilder<PassProgress>& type);
};

struct OfferPurchase
{
    Lib::Engine::Guid Offer;
    Loot Given;

    static void Describe(Lib::Engine::TypeBuilder<OfferPurchase>& type);
};

// The stage of a staged micro-league that runs or waits for its reward. The rivals follow from the seed.
struct MicroLeagueStage
{
    std::string League;
    std::int32_t Stage = 1;
    std::int64_t StartedAt = 0;
    std::int64_t EndsAt = 0;
    std::int32_t Seed = 0;
    std::int32_t Points = 0;

    static void Describe(Lib::Engine::TypeBuilder<MicroLeagueStage>& type);
};

struct Account
{
    Lib::Engine::Guid Uuid;
    std::int64_t CreatedAt = 0;
    std::int64_t LastLoginAt = 0;
    std::string PublicCode;
    std::string Region;
    std::string Build; // the tag of the client that logged in last
    std::vector<std::string> Flags;
    bool IsDeveloper = false;                                          // only fixtures make one
    std::optional<Mechanic::Profile::Model::CharacterProfile> Profile; // none until the registration is finished

    std::string GameMode;
    std::int32_t BattlesPlayed = 0;
    std::int32_t BestPlace = 0; // 0 before the first battle

    std::int32_t Soft = 0;
    std::int32_t Hard = 0;
    std::int32_t LootPoints = 0;
    std::int64_t LootDay = 0; // the start of the day whose loot points are counted
    std::int32_t LootPointsOfDay = 0;

    Models::InventoryData Inventory;
    Calls::RequestBody::EquipmentUpdate Worn;
    bool HasEvenLevels = false; // the best armor's costs once grew steeply

    bool HasHadLootBox = false;
    std::int32_t AdsWatched = 0;                         // for the mega crate
    Lib::Engine::Map<std::string, OfferPurchase> Offers; // the last purchase of each product

    PassProgress Pass;
    Lib::Engine::Map<std::string, Ladder> Ladders; // by class; the overall one has the empty name
    std::optional<Models::MicroLeagueData> PlainMicroLeague;
    std::optional<MicroLeagueStage> StagedMicroLeague;

    bool IsRegistered() const { return Profile.has_value(); }

    static void Describe(Lib::Engine::TypeBuilder<Account>& type);
};

}
