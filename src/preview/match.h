#pragma once

#include "battle/foundation/model/battle_parameters.h"
#include "preview/battle.h"

#include <memory>
#include <string>
#include <string_view>

namespace Mechanic::Battle::Preview
{

// A battle as the meta server would assign it: so many humans, who all have the same league points.
std::unique_ptr<Model::BattleParameters> AssignBattle(std::string mode, int leaguePoints, int humans);

// A match for developers, as long as there is no battle server: made of the game's content, and run by those systems of
// a server's world that exist already. HuntSystem plays what is missing.
//
// Its chances come from the process's random numbers: the same seed gives the same match.
class Match final
{
public:
    // An empty map. The match runs with the frame loop, and needs the parameters until its end.
    explicit Match(Model::IBattleParams& parameters);

    // All players of the battle, its bots, 200 monsters, chests and loot, within a safe circle that has shrunk.
    void Fill();

    // of the battle's parameters, and not yet there
    void AddHuman(const Guid& id, Vector2 place);
    void AddActors(std::string_view name, int count, Vector2 center, float radius);
    void AddLoot(int count, Vector2 center, float radius);
    void AddDeathZone(int stage);

    // Humans are numbered from 0, in the order of the parameters.
    void Connect(int human, IPlayerBattleHandler& client);

    // no monster is left to hunt
    bool IsOver() { return _prey.IsEmpty(); }

private:
    void AddBot(int number, Vector2 place);

    const Model::IBattleParams& _parameters;
    Battle _battle;
    ECS::EntityManager& _entities = _battle.Entities;
    ECS::Query _prey;
};

}
