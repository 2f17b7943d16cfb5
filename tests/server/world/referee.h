/*
 * Keeps the outcome of every participant that a battle reports, together with its battle pass
 * events, for a test to read. The battle reaches the private handlers through the interface; the
 * public questions are answered from what they stored and from the battle's parameters, to which
 * registered bots are added.
 */
#pragma once

#include "battle/foundation/model/battle_player_finish_data.h"
#include "battle/foundation/model/i_battle_params.h"
#include "battle/foundation/model/i_player_state_holder.h"
#include "config/meta/battle_pass_event_model.h"

#include <vector>

namespace Mechanic::Battle::Staged
{

// Stands in for the battle manager: writes the results down, and lets the battle go on when its humans have finished.
class Referee final : public IPlayerStateHolder
{
public:
    using Guid = Lib::Engine::Guid;
    using FinishData = Model::BattlePlayerFinishData;

    // Being a FinishData with two more fields, an entry can be returned by GetPlayerFinishData as
    // it is. The base comes first in the braces: data, player, events.
    struct Result : FinishData
    {
        Guid Player;
        BattlePassEvents Events;
    };

    explicit Referee(Model::IBattleParams& parameters) : _parameters(parameters) {}

    // in the order in which they came
    const std::vector<Result>& Results() const { return _results; }

    std::vector<Guid> NotFinishedPlayers() const override;
    std::int32_t ActivePlayersCount() const override;
    bool IsDeveloper(const Guid&) const override { return false; }
    bool IsPlayerFinished(const Guid& player) const override { return GetPlayerFinishData(player); }
    const FinishData* GetPlayerFinishData(const Guid& player) const override;
    std::string GetPlayerFlags(const Guid&) const override { return {}; }

private:
    void HandlePlayerDeployed(const Guid&, Vector2, bool) override {}
    void HandlePlayerDeath(const Guid& player, const FinishData& data, bool, const BattlePassEvents& events) override;
    void HandlePlayerVictory(const Guid& player, const FinishData& data, bool, const BattlePassEvents& events) override;
    void HandleBotRegistration(const Guid& bot, const std::vector<Impl::Shared::Component::Inventory::Card>& skills,
                               std::int32_t teamId) override;
    // Counts calls, not subjects: a second mark for the same one lowers ActivePlayersCount again.
    void MarkPlayerAsDying(Impl::Shared::Component::Subject) override { ++_dyingCount; }

    // Held by reference, so the parameters must outlive the referee.
    Model::IBattleParams& _parameters;
    std::vector<Result> _results;
    std::int32_t _dyingCount = 0;
};

}
