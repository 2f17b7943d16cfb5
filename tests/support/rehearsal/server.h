#pragma once

#include "server/managers/a_battle_manager.h"
#include "server/managers/battle_mechanic.h"
#include "server/world/battle_world.h"
#include "tests/support/rehearsal/line.h"

#include <string>

namespace Rehearsal
{

using Lib::Engine::Guid;
using Lib::Engine::Vector2;
using Lib::Engine::ECS::Entity;

// A fighter before he enters.
struct Role
{
    std::string Name;
    std::string Class = "Barbarian";
    bool IsFemale = false;
    bool IsTeammate = false;
};

struct Plan
{
    Role Player{"Me"};
    int SquadCapacity = 1;
    // with bots, the map's monsters and loot, and a zone that closes; else the map is empty and stays so
    bool IsWholeMatch = false;
    // Else a team that never comes keeps the battle open.
    bool IsWinnable = false;
    // The player chooses his place and begins in the astral world; else he stands in the real one at once.
    bool HasDeployment = false;
    // he goes to the clearing nearest to it; none: to the centre of the zone
    std::optional<Vector2> Place{};
    // in place of the map's own; it must outlive the server
    const Lib::Engine::Pathfinding::BakedGraphProvider* Ground = nullptr;
    // none: that of usual battles
    std::string Map{};
};

// The real battle server for one player, in his client's process, on its clock and on the map that it has loaded. It
// needs no meta server: every result has the same reward.
class Server final : public Mechanic::Battle::Impl::Server::ABattleManager
{
public:
    Server(const Guid& player, Plan plan);
    ~Server() override;

    const std::shared_ptr<Rehearsal::Line> Line = std::make_shared<Rehearsal::Line>();

    // once in a frame
    void OnUpdate() override;
    void Close() { DropBattle(); }

    std::string_view GetSceneName() const override;
    const Guid& Player() const { return _player; }
    // where the player was put
    Vector2 Origin() const { return _origin; }
    void SetOrigin(Vector2 point) { _origin = point; }

    // A human who sends nothing; he stands in the real world.
    Entity AddFighter(const Role& role, Vector2 place);

    // lets the zone run until that stage's pause has begun; it stands there unless the match is whole
    void HurryZoneTo(int stage) { _wantedZoneStage = stage; }

private:
    void CreateBattle() override;
    void FinishPlayer(const Guid& playerId, bool isDead, const FinishData& finishData, bool isDeveloper,
                      const BattlePassEvents& battlePassEvents) override;
    void FinishDeadBattle() override {}
    void CheckBattleEndConditions() override {}
    void AddPlayerEntrypoint(const Guid& playerId, std::shared_ptr<Mechanic::Battle::Impl::Server::PlayerBattle> entry,
                             Mechanic::Battle::IPlayerBattleHandler& handler) override;

    void Enrol(const Guid& id, const Role& role, std::int32_t team);
    Entity Spawn(const Guid& id, Vector2 place);
    Vector2 FindClearing();
    void SteerZone();

    const Guid _player;
    const Plan _plan;
    const Mechanic::Battle::Impl::Server::BattleStaging _staging;
    Mechanic::Battle::Impl::Server::BattleMechanic _mechanic{*this};
    Lib::Engine::Delegate<void()> _unbind;
    Vector2 _origin{0, 0};
    int _wantedZoneStage = 0;
};

}
