#pragma once

#include "battle/foundation/model/i_battle_params.h"
#include "tests/support/staged/battle.h"

#include <string_view>

namespace Mechanic::Battle::Staged
{

// A crowded battle without a map, in which much comes and goes within few ticks: all fighters hunt monsters that don't
// fight back.
//
// Its chances come from the process's random numbers: the same seed gives the same match.
class Hunt final
{
public:
    // An empty map. The match runs with the frame loop, and needs the parameters until its end.
    explicit Hunt(Model::IBattleParams& parameters);

    // All players of the battle, its bots, 200 monsters, chests and loot, within a safe circle that has shrunk.
    void Fill();

    // of the battle's parameters, and not yet there
    void AddHuman(const Guid& id, Vector2 place);
    void AddActors(std::string_view name, int count, Vector2 center, float radius);
    void AddLoot(int count, Vector2 center, float radius);
    void AddDeathZone(int stage);

    // Humans are numbered from 0, in the order of the parameters.
    void Connect(int human, IPlayerBattleHandler& client);

private:
    void AddBot(int number, Vector2 place);

    const Model::IBattleParams& _parameters;
    Battle _battle;
    ECS::EntityManager& _entities = _battle.Entities;
};

}
