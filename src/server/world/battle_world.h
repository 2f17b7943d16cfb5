#pragma once

#include "battle/foundation/components/attack_statistics.h"
#include "battle/foundation/components/commands.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/spectation_components.h"
#include "battle/foundation/model/battle_player_finish_data.h"
#include "battle/foundation/model/i_battle_params.h"
#include "battle/foundation/model/i_player_notification_sender.h"
#include "battle/foundation/replication/consumers_holder.h"
#include "config/ab/feature_switcher.h"
#include "engine/ecs/world.h"
#include "engine/loop/delayed_call.h"
#include "server/world/deployment/start_positions_filter.h"
#include "server/world/team_id_provider.h"
#include "telemetry/server/battle_statistics_emitter_facade.h"

#include <functional>
#include <memory>
#include <optional>

namespace Lib::Engine::Pathfinding
{
class BakedGraphProvider;
}

namespace Mechanic::Battle
{
class IPlayerStateHolder;
}

namespace Mechanic::Battle::Impl::Shared::Configs
{
class IBaseStats;
}

namespace Mechanic::Battle::Impl::Shared::System
{
class CommandsReceiveSystem;
class LootCollectionHandler;
class PlayerPortalSystem;
class SendSnapshotSystem;
}

namespace Mechanic::Battle::Impl::Server
{

class BattleWorld;
struct BattleServices;
struct BotDeploymentRecord;

// Where a developer's program or a test departs from a server's battle. All of it must outlive the world.
struct BattleStaging
{
    // instead of the graph of the map that the settings name
    const Lib::Engine::Pathfinding::BakedGraphProvider* Ground = nullptr;
    // hears the systems, instead of telemetry
    IBattleStatisticsEmitter* Statistics = nullptr;
    // after the battle's own; what it adds needs a place in the order
    std::function<void(BattleWorld& battle, std::vector<ECS::SystemType>& runOrder)> AddSystems{};

    // as the developers' settings of these meanings would
    bool ArePlayersTaggedAsBots = false;
    bool RecordsMinds = false;
    bool HasBots = true;
};

// One match on the open map: its entities, its systems, what these share, and who takes part. It runs with the frame
// loop from its construction on. Players' requests come between the ticks.
//
// Its life stands in battle_world.cpp, all that it does for players and bots in battle_world_players.cpp.
class BattleWorld final : public IConsumersHolder, public IPlayerNotificationSender, public IDeploymentWorld
{
public:
    using Guid = Lib::Engine::Guid;
    using Subject = Shared::Component::Subject;
    using Card = Shared::Component::Inventory::Card;
    using ActorConfig = Shared::Configs::Actor::ActorConfig;

    static constexpr std::string_view NAME_PREFIX = "battle_";

    // The first two must outlive it. After an error nothing is left of it.
    BattleWorld(Model::IBattleParams& battleParams, IPlayerStateHolder& battleManager,
                std::shared_ptr<App::Statistics::IStatisticsEventEmitter> eventEmitter,
                const BattleStaging& staging = {});
    // at any time outside its own tick
    ~BattleWorld() override;

    // No system starts any more, and in the next frame it is dead. Later calls do nothing.
    void Dispose();
    bool IsDisposing() const { return _state == State::Disposing; }
    bool IsDead() const { return _state == State::Dead; }
    // at the process's end: every entity world, at once
    static void DestroyAll();

    const Model::IBattleParams& Parameters() const { return _battleParams; }
    const std::string& BattleId() const { return _battleParams.Id; }
    const Shared::Configs::GameModeConfig& GameMode() const { return _gameMode; }
    const Shared::Configs::ScenarioConfig& GetScenarioConfig() override { return _scenario; }
    const App::Client::Shared::ABTesting::FeatureSwitcher& FeatureSwitcher() const { return _featureSwitcher; }
    const std::vector<std::string>& Flags() const;
    bool IsInTutorial() const;
    std::int32_t GetAverageLeaguePoints() const { return _battleParams.GetAverageLeaguePoints(); }
    bool ArePlayersTaggedAsBots() const { return _arePlayersTaggedAsBots; }
    std::int32_t GetHumanCount() const { return std::int32_t(_battleParams.Players.Count()); }
    std::int32_t InitialBotsAmount() const { return _initialBotsAmount; }
    // by the game's clock
    double CreatedAt() const { return _createdAt; }
    float TimeLeftUntilAutoDeploy() const;

    App::Statistics::Server::BattleStatisticsEmitterFacade& BattleStatistics() { return _battleStatistics; }
    const Teams::TeamIdProvider& TeamIdProvider() const { return _teamIdProvider; }
    const Server::StartPositionProvider& StartPositionProvider() const { return *_startPositionProvider; }
    Server::StartPositionCounter& StartPositionCounter() { return *_startPositionCounter; }
    Server::StartPositionsFilter& StartPositionsFilter() { return *_startPositionsFilter; }
    Shared::System::PlayerPortalSystem& PlayerPortalSystem() { return *_playerPortalSystem; }
    const Shared::Component::DeathZone::DeathZone& GetDeathZone() override;

    ECS::World& World() { return _world; }
    ECS::EntityManager& Entities() { return _world.EntityManager(); }
    BattleServices& Services() { return *_services; }

    // Connections. A player's first handler stays until it is removed, and must live as long.
    void AddPlayerBattleHandler(const Guid& id, IPlayerBattleHandler& handler);
    void RemovePlayerBattleHandler(const Guid& id) { _consumers.Remove(id); }
    const Lib::Engine::Map<Guid, IPlayerBattleHandler*>& Consumers() const override { return _consumers; }
    // Sends a connected player the whole state.
    void PlayerInvalidate(const Guid& player);
    void UpdateInventoryByPlayerEntity(Entity playerEntity) override;
    void SendNotificationToPlayer(Entity playerEntity, const Notification& notification) override;
    void SendNotificationToAllPlayers(const Notification& notification) override;

    // Those who enter. A human does so once.
    void SpawnPlayerAtStartPosition(const Guid& playerId, std::int32_t startPositionId);
    void RegisterBot(const Guid& botGuid, const std::vector<Card>& skills, std::int32_t teamId);
    // in the astral world
    Entity SpawnBotPlayerAtStartPosition(const Guid& playerGuid, std::int32_t startPositionId,
                                         const Shared::Configs::IBaseStats& baseStats, std::int32_t teamId,
                                         bool botInHumanTeam);
    Entity SpawnBotPlayerAtPosition(const Guid& playerGuid, Vector2 startPosition, bool startInAstral,
                                    const Shared::Configs::IBaseStats& baseStats, std::int32_t teamId,
                                    bool botInHumanTeam);

    // The tutorial's fighters become known when its world is there. These give them their teams and identities, and
    // tell the clients. The human must be in the parameters; a second call for him does nothing.
    void AddTutorialPlayer(const Guid& player);
    void AddTutorialBot(const Guid& bot, const Profile::Model::CharacterProfile& profile,
                        const Shared::Configs::PlayerClassConfig& playerClass, std::int32_t teamId);

    // Requests of players; nothing without a fighter.
    void AcceptInput(const Guid& playerId, const Shared::Component::Commands::CommandsSnapshot& commandsSnapshot);
    void CollectLoot(const Guid& player, std::uint32_t lootId);
    void ScrollSpectator(const Guid& player, Shared::Component::Spectation::ScrollDirection direction);
    void TestPlayerReward(const Guid& playerId, Model::BattlePlayerFinishData::MatchResult matchResult,
                          const ActorConfig* mobConfig);

    const Lib::Engine::Map<Guid, Subject>& Players() const override { return _players; }
    Guid GetPlayerId(std::uint32_t identity) const override;
    bool IsPlayerDeployed(const Guid& player) const { return _players.Contains(player); }
    // 0 without a fighter
    std::uint8_t GetPlayerKills(const Guid& player);
    const std::string& GetPlayerName(const Guid& player) const;
    Model::BattleViewType::PlayerType GetPlayerType(const Guid& player) const;

    struct Equipment
    {
        Shared::Component::Inventory::EquippedItems Items;
        // without the maneuver
        std::vector<Card> Skills;
    };

    // For a player without a fighter these are an ArgumentError.
    Subject GetPlayerSubject(const Guid& player) const;
    void SetBattleWinner(const Guid& player);
    Component::AttackStatistics GetPlayerBattleStatistics(const Guid& player);
    Equipment GetPlayerEquipment(const Guid& player);
    ResourceId<Shared::Configs::PlayerClassConfig> GetPlayerClass(const Guid& player);

    // empty for what is no actor
    ResourceId<ActorConfig> GetActorId(Entity entity);

    // Killers for made-up results. The monster is made for it.
    Subject GetFirstPlayerSubjectExcept(const Guid& playerId) const;
    Subject GetDeathZoneSubject();
    Subject GetMobSubject(const ActorConfig& actorConfig);

    // what clients prepare before the battle
    const Lib::Engine::Map<Card, std::int32_t>& GetAllPlayersSkills();
    const Lib::Engine::Map<ResourceId<ActorConfig>, std::int32_t>& GetMonsterPreloadCount();

private:
    enum class State
    {
        Running,
        Disposing,
        Dead
    };

    bool IsPlayerSpawned(const Guid& player) override { return IsPlayerDeployed(player); }

    void Build(const BattleStaging& staging);
    void AddSystems(const BattleStaging& staging, std::vector<BotDeploymentRecord> bots);
    void OfferStartPositions();
    void SetUp(const BattleStaging& staging);
    void EmitStartContent();
    void FinishDisposal();

    void AddPlayerInfo(const Guid& player, const Profile::Model::CharacterProfile& profile);
    void SpawnDummy(Vector2 position);
    void SetWorldComponentData(Entity entity, bool startInAstral);
    void UpdateInventory(IPlayerBattleHandler& consumer, Entity playerEntity);
    // none for bots, and for humans who aren't connected
    IPlayerBattleHandler* FindConsumer(Entity playerEntity) const;

    Model::IBattleParams& _battleParams;
    IPlayerStateHolder& _playerStateHolder;
    const Shared::Configs::GameModeConfig& _gameMode;
    const Shared::Configs::ScenarioConfig& _scenario;
    const App::Client::Shared::ABTesting::FeatureSwitcher _featureSwitcher;
    const bool _arePlayersTaggedAsBots;
    const std::int32_t _initialBotsAmount;
    const double _createdAt;

    State _state = State::Running;
    Lib::Engine::DelayedCall _endOfDisposal;

    Lib::Engine::Map<Guid, IPlayerBattleHandler*> _consumers;
    Lib::Engine::Map<Guid, Subject> _players;
    Teams::TeamIdProvider _teamIdProvider;
    App::Statistics::Server::BattleStatisticsEmitterFacade _battleStatistics;

    ECS::World _world;
    std::unique_ptr<BattleServices> _services;

    // They need the zone, which comes with its systems.
    std::optional<StartPositionsLocalStorage> _startMarkers;
    std::optional<Server::StartPositionProvider> _startPositionProvider;
    std::optional<Server::StartPositionCounter> _startPositionCounter;
    std::optional<Server::StartPositionsFilter> _startPositionsFilter;

    Shared::System::PlayerPortalSystem* _playerPortalSystem = nullptr;
    Shared::System::LootCollectionHandler* _lootCollectionHandler = nullptr;
    Shared::System::CommandsReceiveSystem* _commandsReceiveSystem = nullptr;
    Shared::System::SendSnapshotSystem* _sendSnapshotSystem = nullptr;
};

}
