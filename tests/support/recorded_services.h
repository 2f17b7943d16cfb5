/*
 * Takes the place of the services that ability execution reports to, and turns the calls of
 * interest into lines of text that a test can compare. For hands the object out under several
 * interfaces at once, and TakeLines fetches what has gathered.
 */
#pragma once

#include "battle/abilities/casting/ability_execution.h"
#include "battle/foundation/model/i_battle_pass_ability_cast_handler.h"
#include "battle/foundation/model/i_battle_statistics.h"
#include "battle/foundation/replication/consumers_holder.h"
#include "config/abilities/ability_config.h"
#include "engine/base/format.h"

#include <string>
#include <utility>
#include <vector>

namespace Mechanic::Battle::Impl::Shared::Graph::Testing
{

// Stands for all that abilities tell others, and writes it down.
class RecordedServices final : public Server::NoBattleStatistics,
                               public Server::IStatisticsDataProvider,
                               public Server::IBattlePassAbilityCastHandler,
                               public Server::IConsumersHolder
{
public:
    // Four of the five places are this same object, so reports of different kinds end up in one
    // list, in the order of the calls.
    System::AbilityExecution::Services For(Component::IdentityFabric& identities)
    {
        return {*this, *this, *this, identities, *this};
    }

    // Leaves the list empty, so the next call returns only what came after this one.
    std::vector<std::string> TakeLines() { return std::exchange(_lines, {}); }

    void AbilityExecuted(const Server::ActorInfo& actor, const Configs::AbilityConfig& ability, bool isManualAim,
                         std::int32_t abilitySlotNum, const Server::ActorInfo& target, std::int32_t targetHealth,
                         float targetRelHealth, std::string_view abilitySourceId) override
    {
        // Gives, for instance, "A uses Bolt by hand from slot 2 on B, 50 0.5, source 'x'". Without
        // manual aim the words "by hand" vanish together with their space.
        _lines.push_back(Lib::Engine::Format("{0} uses {1}{2} from slot {3} on {4}, {5} {6}, source '{7}'",
                                             actor.ActorId, ability.Name(), isManualAim ? " by hand" : "",
                                             abilitySlotNum, target.ActorId, targetHealth, targetRelHealth,
                                             abilitySourceId));
    }

    // Fills in only the id, made from the entity, so lines name actors by entity.
    Server::ActorInfo GetActorInfo(Entity entity) override { return {.ActorId = entity.ToString()}; }

    void HandleAbilityCast(Entity caster, const Configs::AbilityConfig& ability, Configs::AbilityType type) override
    {
        // The type is written as its number, so reordering the enum changes the expected lines.
        _lines.push_back(Lib::Engine::Format("{0} has cast {1} as {2}", caster, ability.Name(), int(type)));
    }

    void UpdateInventoryByPlayerEntity(Entity player) override
    {
        _lines.push_back(Lib::Engine::Format("{0} has another inventory", player));
    }

    const Lib::Engine::Map<Lib::Engine::Guid, IPlayerBattleHandler*>& Consumers() const override { return _consumers; }
    const Lib::Engine::Map<Lib::Engine::Guid, Component::Subject>& Players() const override { return _players; }
    // The same default id for every number, in keeping with the maps below, which stay empty.
    Lib::Engine::Guid GetPlayerId(std::uint32_t) const override { return {}; }

private:
    std::vector<std::string> _lines;
    // Members because Consumers and Players return references to them.
    Lib::Engine::Map<Lib::Engine::Guid, IPlayerBattleHandler*> _consumers;
    Lib::Engine::Map<Lib::Engine::Guid, Component::Subject> _players;
};

}
