/*
 * The system that owns the blackboards of the bots and fills them from the searches, the
 * visibility and the other bot systems. Others get a board through GetBlackboard and see the state
 * of its last refill. The systems it asks are found once in OnCreate and kept as plain pointers
 * that it doesn't own.
 */
#pragma once

#include "battle/foundation/model/i_visibility.h"
#include "bots/perception/bot_blackboard.h"
#include "engine/ecs/query.h"
#include "engine/ecs/system.h"

#include <unordered_map>

namespace Lib::Engine::Pathfinding
{
class BakedGraphProvider;
}

namespace Mechanic::Battle::Impl::Shared::System
{

class BotAbilitiesSystem;
class BotCommanderSystem;
class BotMapEntitiesSystem;
class BotSystemTimeSlicing;
class BotTeamsSystem;
class PreyMobsSystem;
class SpatialBucketSystem;

// Refills each bot's blackboard in every tenth tick.
class BotBlackboardSystem final : public ECS::System
{
public:
    using BotBlackboard = Server::Bots::BotBlackboard;

    static void Declare(ECS::SystemSchedule& runs);

    // Both must outlive it.
    BotBlackboardSystem(const Lib::Engine::Pathfinding::BakedGraphProvider& bakedGraphProvider, IVisibility& visibility)
        : _bakedGraphProvider(bakedGraphProvider),
          _visibility(visibility)
    {}

    // Empty at first. It lives as long as the world.
    BotBlackboard& GetBlackboard(Entity bot);

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    // Runs the steps below in a fixed order: RankEnemies builds on SeeMobs and SeePlayers, and
    // each step that measures needs the position and zone written at the start.
    void Refill(Entity bot, BotBlackboard& board);
    void SeeMobs(Entity bot, BotBlackboard& board);
    void SeeLoot(Entity bot, BotBlackboard& board);
    void SeePlayers(Entity bot, BotBlackboard& board);
    // Called by SeePlayers between its near and its wide search.
    void CheckPreviousVisiblePlayer(Entity bot, BotBlackboard& board, Entity previous);
    void RankEnemies(Entity bot, BotBlackboard& board);
    void SeeTeam(Entity bot, BotBlackboard& board);

    BotBlackboard::Actor RecordOf(Entity actor, const BotBlackboard& board);
    // Reads the zone from the board, so it is valid only after Refill has copied the zone there.
    bool NotInsideDeathZone(const BotBlackboard& board, Entity entity);

    const Lib::Engine::Pathfinding::BakedGraphProvider& _bakedGraphProvider;
    IVisibility& _visibility;
    BotSystemTimeSlicing* _botSystemTimeSlicing = nullptr;
    SpatialBucketSystem* _spatialBucketSystem = nullptr;
    PreyMobsSystem* _preyMobsSystem = nullptr;
    BotMapEntitiesSystem* _botMapEntitiesSystem = nullptr;
    BotAbilitiesSystem* _botAbilitiesSystem = nullptr;
    // none in solo battles
    BotCommanderSystem* _botCommanderSystem = nullptr;
    BotTeamsSystem* _botTeamsSystem = nullptr;

    // Taken once from the server's settings in OnCreate; later changes to them have no effect
    // here.
    float _smallRadius = 0;
    float _bigRadius = 0;
    float _maxRadius = 0;

    ECS::Query _botGroup;
    ECS::Query _playerGroup;
    ECS::Query _humanPlayerGroup;
    ECS::Query _mobGroup;
    ECS::Query _miniBossGroup;
    ECS::Query _lootGroup;

    std::unordered_map<Entity, BotBlackboard> _botToBlackboard; // never walked
    // of one search, kept for its memory
    std::vector<Entity> _found;
};

}
