#pragma once

#include "battle/foundation/model/player_data.h"
#include "config/meta/battle_pass_event_model.h"
#include "engine/base/event_list.h"
#include "engine/base/guid.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Mechanic::Presence
{

using Api::Protocol::Message::HttpResponse::Models::PlayerData;

// None where the text is no id, or that of nobody, all zeros.
inline std::optional<Lib::Engine::Guid> PlayerIdOf(const PlayerData& player)
{
    const auto id = Lib::Engine::Guid::TryParse(player.Uuid);
    return id && !id->IsZero() ? id : std::nullopt;
}

// Hears what the meta server decides for a battle server.
class IPlayerPresenceHandler
{
public:
    virtual ~IPlayerPresenceHandler() = default;

    virtual void SetBattleMetaData(const std::string& battleId, std::int32_t squadCapacity,
                                   const std::vector<PlayerData>& players, const std::string& scenarioId,
                                   const std::vector<std::string>& flags) = 0;
    virtual void SetPlayerReward(const Lib::Engine::Guid& playerId, std::int32_t lootPoints,
                                 std::int32_t bonusLootPoints, std::int32_t leaguePoints) = 0;
};

// A battle server's side of the conversation with the meta server.
class IBattlePresence
{
public:
    using BattlePassEvents = std::vector<Battle::Impl::Shared::Configs::BattlePassEventModel>;

    virtual ~IBattlePresence() = default;

    // after the handler has got a match
    Lib::Engine::EventList<> OnPlayersDataReceived;

    virtual void OnUpdate() = 0;

    // Asks to leave the fleet. The answer ends the process.
    virtual void Shutdown() = 0;

    virtual void BattleStart(std::int32_t initialBotsAmount) = 0;
    // Without a new one the server leaves the fleet a little later.
    virtual void BattleFinish(bool startNew) = 0;
    // The handler gets his reward, an empty one if the meta server takes too long.
    virtual void PlayerFinish(const Lib::Engine::Guid& playerUuid, std::uint32_t place,
                              BattlePassEvents battlePassEvents) = 0;

    virtual bool IsWaitingForPlayerToFinish() const = 0;
    virtual bool IsServerStartupNotified() const = 0;

    // Nothing more is asked, and no answer is acted on. What is queued still leaves.
    virtual void Dispose() = 0;
    // each the finish of a player or a battle
    virtual std::size_t UnansweredReports() const = 0;
};

}
