/*
 * Holds what one player learns when his battle is over: place, kills, reward, the kind of end, and
 * how he and his killer looked. Outcome tells which details matter, as Killer goes with a human
 * and MobId with a monster.
 */
#pragma once

#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/model/battle_view_type.h"
#include "net/battle/protocol/battle_reward.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Mechanic::Battle::Model
{

// How a battle ended for one player.
struct BattlePlayerFinishData
{
    // The numbers are written out, so the order of the names may change but not their values. Won
    // is 10 and doesn't follow on from 3.
    enum class MatchResult : std::uint8_t
    {
        KilledByDeathZone = 0,
        KilledByMob = 1,
        KilledByHuman = 2,
        Tutorial = 3,
        Won = 10,
    };

    struct Human
    {
        std::string Name;
        Impl::Shared::Component::Inventory::EquippedItems EquippedItems{};
        std::optional<std::vector<ResourceId<Impl::Shared::Configs::CardConfig>>> Skills;
        // Starts as 0, which is neither PlayerMale (1) nor PlayerFemale (2).
        BattleViewType::PlayerType PlayerType{};
        ResourceId<Impl::Shared::Configs::PlayerClassConfig> PlayerClass{};

        Human();
        Human(std::string name, const Impl::Shared::Component::Inventory::EquippedItems& equippedItems,
              std::vector<ResourceId<Impl::Shared::Configs::CardConfig>> skills, BattleViewType::PlayerType playerType,
              ResourceId<Impl::Shared::Configs::PlayerClassConfig> playerClass);

        static void Describe(Lib::Engine::TypeBuilder<Human>& type);
    };

    std::uint8_t Place = 0;
    // none until the meta server has answered
    std::optional<Impl::Shared::System::BattleReward> Reward;
    std::uint8_t KillCount = 0;
    // none in the tutorial
    std::optional<Human> Player;
    // none when no human did it
    std::optional<Human> Killer;
    // Whoever fills the record must set this for every other kind of end.
    MatchResult Outcome = MatchResult::KilledByDeathZone;
    // the monster that did it
    ResourceId<Impl::Shared::Configs::Actor::ActorConfig> MobId{};

    static void Describe(Lib::Engine::TypeBuilder<BattlePlayerFinishData>& type);
};
void Describe(Lib::Engine::EnumBuilder<BattlePlayerFinishData::MatchResult>& values);

}
