#pragma once

#include "battle/foundation/identity/subject.h"
#include "engine/base/guid.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Configs
{
struct BattlePassEventModel;
}

namespace Mechanic::Battle::Model
{
struct BattlePlayerFinishData;
}

namespace Mechanic::Battle::Impl::Shared::Component::Inventory
{
struct Card;
}

namespace Mechanic::Battle
{

// How far the humans and bots of a battle have come.
class IPlayerStateProvider
{
public:
    virtual ~IPlayerStateProvider() = default;

    virtual std::vector<Lib::Engine::Guid> NotFinishedPlayers() const = 0;
    // those who deploy or fight
    virtual std::int32_t ActivePlayersCount() const = 0;

    virtual bool IsDeveloper(const Lib::Engine::Guid& playerId) const = 0;
    virtual bool IsPlayerFinished(const Lib::Engine::Guid& playerId) const = 0;
    // none before he has finished
    virtual const Model::BattlePlayerFinishData* GetPlayerFinishData(const Lib::Engine::Guid& playerId) const = 0;
    // his A/B flags, joined with commas
    virtual std::string GetPlayerFlags(const Lib::Engine::Guid& playerId) const = 0;
};

// Learns from a battle's world what becomes of its players.
class IPlayerStateHandler
{
public:
    using BattlePassEvents = std::vector<Impl::Shared::Configs::BattlePassEventModel>;

    virtual ~IPlayerStateHandler() = default;

    virtual void HandlePlayerDeployed(const Lib::Engine::Guid& playerId, Vector2 position, bool isDeveloper) = 0;
    virtual void HandlePlayerDeath(const Lib::Engine::Guid& playerId,
                                   const Model::BattlePlayerFinishData& playerFinishData, bool isDeveloper,
                                   const BattlePassEvents& battlePassEvents) = 0;
    virtual void HandlePlayerVictory(const Lib::Engine::Guid& playerId,
                                     const Model::BattlePlayerFinishData& playerFinishData, bool isDeveloper,
                                     const BattlePassEvents& battlePassEvents) = 0;
    virtual void HandleBotRegistration(const Lib::Engine::Guid& botGuid,
                                       const std::vector<Impl::Shared::Component::Inventory::Card>& botSkills,
                                       std::int32_t teamId) = 0;
    // He has died, and his result is still to come.
    virtual void MarkPlayerAsDying(Impl::Shared::Component::Subject toBeDeadPlayer) = 0;
};

class IPlayerStateHolder : public IPlayerStateProvider, public IPlayerStateHandler
{};

}
