#include "tests/support/rehearsal/server.h"

#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/lifetime/timer.h"
#include "battle/foundation/model/battle_parameters.h"
#include "battle/foundation/model/player_data.h"
#include "battle/foundation/space/transform_component.h"
#include "config/app_settings/app_settings.h"
#include "config/classes/player_class_config.h"
#include "config/meta/battle_pass_event_model.h"
#include "engine/physics2d/collision_scene2d.h"
#include "net/battle/transport/server.h"
#include "server/world/battle_services.h"
#include "tests/support/rehearsal/named_configs.h"

namespace Rehearsal
{

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared::Component;
namespace Models = Api::Protocol::Message::HttpResponse::Models;

static constexpr std::int32_t PlayersTeam = 0, AbsentTeam = 1000;

Server::Server(const Guid& player, Plan plan)
    : _player(player),
      _plan(std::move(plan)),
      _staging{.Ground = _plan.Ground, .HasBots = _plan.IsWholeMatch}
{
    Staging = &_staging;
    _currentBattleParams = std::make_unique<Model::BattleParameters>(
        "rehearsal", _plan.SquadCapacity > 1 ? "squad" : "default", _plan.SquadCapacity, std::vector<std::string>());
    Enrol(_player, _plan.Player, PlayersTeam);
    if (!_plan.IsWholeMatch && !_plan.IsWinnable)
        _currentBattleParams->Bots.Set(Guid::New(), {{}, AbsentTeam});
    _unbind = Api::Server(Line).BindRouter(_mechanic.MakeRouter());
}

Server::~Server()
{
    _unbind();
    DropBattle();
}

std::string_view Server::GetSceneName() const
{
    return _plan.Map.empty() ? App::Settings::AppSettings::GetBattleMapSceneName() : _plan.Map;
}

void Server::OnUpdate()
{
    ABattleManager::OnUpdate();
    Line->Deliver();
    if (CurrentBattle())
        SteerZone();
}

void Server::Enrol(const Guid& id, const Role& role, std::int32_t team)
{
    using enum Model::BattleViewType::PlayerType;
    Models::PlayerData data;
    data.TeamId = team;
    data.MetaData = {role.Name, role.IsFemale ? PlayerFemale : PlayerMale};
    data.Equipment.emplace().Class =
        Models::InventoryPlayerClass::FromConfig(ConfigNamed<Impl::Shared::Configs::PlayerClassConfig>(role.Class));
    _currentBattleParams->AddPlayerData(id, data);
    _players.Add(id, {});
}

void Server::CreateBattle()
{
    ABattleManager::CreateBattle();
    auto& entities = CurrentBattle()->Entities();
    if (!_plan.IsWholeMatch)
        entities.DestroyEntities(
            entities.MakeQuery().Any<Actor::ActorIdComponent, Loot::LootComponent>().IncludeDisabled());

    _origin = FindClearing();
    if (_plan.HasDeployment)
        return;
    Spawn(_player, _origin);
    CurrentBattle()->PlayerInvalidate(_player);
}

// Nothing stands within reach of most abilities there: no wall, bush or roof.
Vector2 Server::FindClearing()
{
    constexpr float Radius = 9, Step = 2, Farthest = 200;
    constexpr std::int32_t AllLayers = -1;
    const auto centre = _plan.Place.value_or(CurrentBattle()->GetDeathZone().CurrentPosition);
    for (float distance = 0; distance < Farthest; distance += Step)
        for (float angle = 0; angle < 2 * std::numbers::pi_v<float>; angle += Step / std::max(distance, 0.1f))
        {
            const auto place = centre + distance * Vector2(std::cos(angle), std::sin(angle));
            if (CurrentBattle()->Services().Ground.IsTraversable(place) &&
                !Lib::Engine::CollisionScene2D::Main().OverlapsAny(place, Radius, AllLayers))
                return place;
        }
    throw Lib::Engine::Error("The map has no clearing there.");
}

Entity Server::Spawn(const Guid& id, Vector2 place)
{
    auto& battle = *CurrentBattle();
    battle.SpawnPlayerAtStartPosition(id, battle.StartPositionProvider().StartPositions().front());
    const auto fighter = battle.GetPlayerSubject(id).Entity;
    battle.Entities().Set(fighter, Space::TransformComponent(place, 0));
    battle.Entities().Remove<Stats::InAstralWorld>(fighter);
    battle.Entities().Add<Stats::InRealWorld>(fighter);
    // spares him the shield of a newcomer
    battle.Entities().Add<Stats::TagInitializedMaterialPlayer>(fighter);
    return fighter;
}

Entity Server::AddFighter(const Role& role, Vector2 place)
{
    const auto id = Guid::New();
    Enrol(id, role, role.IsTeammate ? PlayersTeam : AbsentTeam + std::int32_t(_players.Count()));
    CurrentBattle()->AddTutorialPlayer(id);
    return Spawn(id, place);
}

void Server::SteerZone()
{
    using Timer::Timer;
    auto& entities = CurrentBattle()->Entities();
    const bool isHurried = CurrentBattle()->GetDeathZone().CurrentIteration < _wantedZoneStage;
    const ECS::Query phases =
        entities.MakeQuery().All<Timer>().Any<DeathZone::TagTimerDeathZonePause, DeathZone::TagTimerDeathZoneChange>();
    phases.ForEach([&](Timer& phase) {
        if (isHurried)
            phase.CurrentTime = phase.Duration;
        else if (!_plan.IsWholeMatch)
            phase.CurrentTime = 0;
    });
}

void Server::AddPlayerEntrypoint(const Guid& playerId, std::shared_ptr<Impl::Server::PlayerBattle> entry,
                                 IPlayerBattleHandler& handler)
{
    RegisterEntrypoint(playerId, {std::move(entry), &handler});
    Admit(playerId);
}

void Server::FinishPlayer(const Guid& playerId, bool isDead, const FinishData& finishData, bool,
                          const BattlePassEvents&)
{
    auto& state = _players.At(playerId);
    state.BattleState = isDead ? PlayerBattleState::Dead : PlayerBattleState::FinishedAlive;
    state.FinishData = finishData;
    state.FinishData->Reward = {.LootPoints = 20, .BonusLootPoints = 5, .LeaguePoints = 8};
    SendResult(playerId);
}

}
