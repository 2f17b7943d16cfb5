/*
 * Brings a battle up in a fixed order and takes it down again. Build makes the first entities,
 * then the shared services, the players' infos, the systems, their run order and at last the start
 * content, and the later steps use what the earlier ones left in the members. The systems are
 * handed references to the services and to this world, so taking down begins with them. Dispose,
 * the destructor and a failed construction all end in FinishDisposal.
 */
#include "server/world/battle_world.h"

#include "battle/foundation/model/i_player_state_holder.h"
#include "battle/foundation/model/tutorial_battle_params.h"
#include "battle/foundation/world/run_order.h"
#include "battle/foundation/world/world_extensions.h"
#include "battle/match/visibility/add_visibility_systems.h"
#include "battle/match/visibility/visibility_grid_generator.h"
#include "bots/add_mind_systems.h"
#include "config/ab/features_data.h"
#include "config/app_settings/app_settings.h"
#include "config/game_config/game_config_provider.h"
#include "config/scenarios/scenario_config.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "engine_support/profiling/fast_profiler.h"
#include "server/tutorial/tutorial_systems.h"
#include "server/world/battle_services.h"
#include "server/world/commands_receive_system.h"
#include "server/world/deployment/bot_deployment_system.h"
#include "server/world/fight_systems.h"
#include "server/world/match_systems.h"
#include "server/world/player_portal_system.h"
#include "server/world/start_content.h"

namespace Mechanic::Battle::Impl::Server
{

using App::Settings::AppSettings;
using Lib::Engine::Clock;

BattleWorld::BattleWorld(Model::IBattleParams& battleParams, IPlayerStateHolder& battleManager,
                         std::shared_ptr<App::Statistics::IStatisticsEventEmitter> eventEmitter,
                         const BattleStaging& staging)
    : _battleParams(battleParams),
      _playerStateHolder(battleManager),
      _gameMode(battleParams.GetGameMode()),
      _scenario(battleParams.GetScenario()),
      _featureSwitcher(battleParams.FlagsProvider),
      _arePlayersTaggedAsBots(staging.ArePlayersTaggedAsBots || AppSettings::ArePlayersTaggedAsBots()),
      _initialBotsAmount(staging.HasBots ? battleParams.GetBotsAmount() : 0),
      _createdAt(Clock::Now()),
      _teamIdProvider(battleParams.Players, battleParams.GetSquadCapacity()),
      _battleStatistics(std::move(eventEmitter), battleParams.Id),
      _world(std::string(NAME_PREFIX) + battleParams.Id)
{
    // A constructor that throws gets no destructor call, so the disposal must be done here. The
    // members are all made by then and are destroyed as usual afterwards.
    try
    {
        Build(staging);
    }
    catch (...)
    {
        FinishDisposal();
        throw;
    }
}

// Also runs when a Dispose has already finished, so FinishDisposal must bear being repeated.
BattleWorld::~BattleWorld() { FinishDisposal(); }

void BattleWorld::Build(const BattleStaging& staging)
{
    CreateFirstEntities(_world, _scenario, App::Client::Shared::ABTesting::FeaturesData::Of(_featureSwitcher));
    // The services receive this world while it is still being built. _services is null until they
    // are complete, so their constructors can't go through Services().
    _services = std::make_unique<BattleServices>(*this, _playerStateHolder, staging.Ground);

    auto bots = PlanBotDeployments(_scenario, _teamIdProvider, _initialBotsAmount, _battleParams.GetAverageMmr(),
                                   _featureSwitcher);
    for (auto& [id, human] : _battleParams.Players)
        AddPlayerInfo(id, human.Profile);
    // Must come before AddSystems, which takes the records away by move.
    for (auto& bot : bots)
    {
        RegisterBot(bot.BotGuid, bot.Skills, bot.TeamId);
        AddPlayerInfo(bot.BotGuid, bot.Profile);
    }

    AddSystems(staging, std::move(bots));
    SetUp(staging);
    EmitStartContent();
}

void BattleWorld::AddSystems(const BattleStaging& staging, std::vector<BotDeploymentRecord> bots)
{
    // A staged emitter replaces the battle's own for the systems only; BattleStatistics() still
    // returns the battle's own.
    auto& statistics = staging.Statistics ? *staging.Statistics : _battleStatistics;
    using namespace Shared::System;
    using Visibility::BakedVisibility::VisibilityGridProvider;

    auto& own = *_services;
    // The world itself serves as the holder of consumers and as the sender of notifications.
    const MatchServices services{
        .Parameters = _battleParams,
        .Ground = own.Ground,
        .Identities = own.Identities,
        .LootRegistry = own.LootRegistry,
        .LootPositions = own.LootPositions,
        .Consumers = *this,
        .Notifications = *this,
        .PlayerStates = _playerStateHolder,
        .Results = own.Results,
        .Statistics = statistics,
        .StatisticsData = own.StatisticsData,
        .BattlePass = own.BattlePassLoot,
    };

    AddFoundationSystems(_world);
    // The pointer is null until here, and the fight, match and mind systems below dereference it,
    // so this call has to precede theirs.
    own.Visibility = &Shared::AddVisibilitySystems(_world, &VisibilityGridProvider::GetVisibilityGrid(), statistics,
                                                   own.StatisticsData);
    AddFightSystems(_world, _scenario, {statistics, own.StatisticsData, *this, own.Identities, own.BattlePassCasts},
                    *own.Visibility, own.Areas);
    _lootCollectionHandler = &AddMatchSystems(_world, services, *own.Visibility);
    AddBotSystems(_world, services);
    // The first value is true for squads of 2 or more. The second counts all fighters planned at
    // the start: 1 human and 20 bots give 21.
    Bots::AddMindSystems(_world, services.Ground, *own.Visibility,
                         {_battleParams.GetSquadCapacity() > 1, GetHumanCount() + _initialBotsAmount,
                          staging.RecordsMinds || AppSettings::AreBotsDebuggingEnabled()});
    AddReportSystems(_world, services, own.BattlePassEvents, own.Humans);
    if (AppSettings::IsInEngineEditor())
        AddDeveloperSystems(_world, services);
    if (IsInTutorial())
        AddTutorialSystems(*this);

    // Has to precede the portal system, which dereferences the provider; before this call the
    // optional is empty.
    OfferStartPositions();
    _playerPortalSystem =
        &_world.AddSystem<Shared::System::PlayerPortalSystem>(*_startPositionProvider, own.Identities);
    _world.AddSystem<BotDeploymentSystem>(*this, own.Ground, std::move(bots), statistics);
    _commandsReceiveSystem = &_world.AddSystem<CommandsReceiveSystem>();
    _sendSnapshotSystem = &AddSnapshotSystem(_world, *this, _arePlayersTaggedAsBots);
}

// Each object takes the ones before it by reference, from the markers through the provider and the
// counter to the filter. They are made in place inside the members, so these references stay good
// as long as nothing is emplaced anew.
void BattleWorld::OfferStartPositions()
{
    _startMarkers.emplace(_scenario.StartPositionTag);
    _startPositionProvider.emplace(*this, *_startMarkers);
    _startPositionCounter.emplace(*_startPositionProvider);
    _startPositionsFilter.emplace(_featureSwitcher, *_startPositionProvider, *_startPositionCounter);
}

void BattleWorld::SetUp(const BattleStaging& staging)
{
    auto runOrder = Shared::BattleRunOrder();
    // The hook can still change the order here; the next step moves it into the world.
    if (staging.AddSystems)
        staging.AddSystems(*this, runOrder);
    _world.SetRunOrder(std::move(runOrder));
    ECS::SortAllSystemAndAddTime(_world);
    ECS::AddWorldToPlayerLoop(_world);

    if (AppSettings::ShouldRunOnlyServer())
        ECS::World::SetDefault(&_world);
    if (AppSettings::IsInEngineEditor() && AppSettings::ShouldRunClientAndServer())
        Shared::Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig.SetTimeSteps();
}

void BattleWorld::EmitStartContent()
{
    constexpr Vector2 FirstDummy{620, 540};
    constexpr std::int32_t DummiesPerRow = 10;
    // Fills rows of ten towards smaller x, then smaller y, by remainder and whole division: dummy
    // 0 stands at (620, 540), dummy 9 at (611, 540), dummy 10 at (620, 539) and dummy 23 at (617,
    // 538).
    for (std::int32_t dummy = 0; dummy < AppSettings::GetDummiesAmount(); ++dummy)
        SpawnDummy(FirstDummy - Vector2(dummy % DummiesPerRow, dummy / DummiesPerRow));

    auto& own = *_services;
    // The tutorial starts without the scenario's actors, and so registers no monsters for
    // preloading here. Static loot is laid out in both cases.
    if (!IsInTutorial())
        for (auto& point : EmitActors(Entities(), own.Identities, _scenario, _battleParams.FlagsProvider))
            own.MonsterPreloads.Register(*point.Config, point.Position2D());
    EmitStaticLoot(Entities(), own.Identities, _scenario, own.LootRegistry);

    own.PlayerInfos.InvalidatePlayerMappings();
}

void BattleWorld::Dispose()
{
    // A second call, or one after the end, must not schedule the disposal again.
    if (_state != State::Running)
        return;
    _state = State::Disposing;
    ECS::RemoveWorldFromPlayerLoop(_world);
    // The systems are not torn down within this call, so a caller inside a tick doesn't lose them
    // under its feet. Until the delayed call comes, the state is Disposing.
    _endOfDisposal.After(0, [this] { FinishDisposal(); });
}

// The systems end while all that they use is still there.
void BattleWorld::FinishDisposal()
{
    // Repeated here because the destructor and a failed construction arrive without Dispose, the
    // latter perhaps before the world was ever added to the loop.
    ECS::RemoveWorldFromPlayerLoop(_world);
    _world.Dispose();
    _players.Clear();
    // Drops only the pointers; the handlers belong to others.
    _consumers.Clear();
    _state = State::Dead;
    App::Client::Battle::Graphics::Profiling::FastProfiler::LogProfilingData();
}

void BattleWorld::DestroyAll()
{
    // The default loop goes in first, so that the frame loop no longer drives the worlds when they
    // are disposed.
    Lib::Engine::InstallLoop(Lib::Engine::DefaultLoop());
    ECS::World::DisposeAll();
}

const std::vector<std::string>& BattleWorld::Flags() const { return _battleParams.FlagsProvider.Flags(); }

// The type of the parameters decides, not a flag: the pointer cast gives null, hence false, for
// any other kind.
bool BattleWorld::IsInTutorial() const { return dynamic_cast<const Model::TutorialBattleParams*>(&_battleParams); }

float BattleWorld::TimeLeftUntilAutoDeploy() const
{
    // Created at 100 with 30 to wait, it gives 20 at time 110; at 140 the difference is -10 and
    // the result 0. Only the difference is narrowed to float, which keeps precision when the
    // clock's values are large.
    auto left = float(_createdAt + _battleParams.TimeToAutoDeploy() - Clock::Now());
    return left > 0 ? left : 0;
}

const Shared::Component::DeathZone::DeathZone& BattleWorld::GetDeathZone()
{
    return Entities().GetSingleton<Shared::Component::DeathZone::DeathZone>();
}

}
