#include "tests/support/rehearsal/stage.h"

#include "app/client/client_app.h"
#include "app/client/client_environment.h"
#include "app/login/facade_builder.h"
#include "battle/abilities/casting/casting_system.h"
#include "battle/abilities/casting/cooldown_system.h"
#include "battle/actors/actor_config.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/death_zone_components.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/lifecycle_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/mob_components.h"
#include "battle/foundation/components/movement_components.h"
#include "battle/foundation/components/stat_components.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/health_changed_event.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/factory/create_actor.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/match/astral/astral_world_systems.h"
#include "battle/match/loot/dropped_item.h"
#include "battle/stats/status/status_config.h"
#include "client/battle/facade/battle_facade.h"
#include "client/battle/hud/deployment/deploy_view.h"
#include "config/abilities/ability_config.h"
#include "config/items/item_color_config.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "engine/base/checked.h"
#include "engine/loop/clock.h"
#include "engine/scene/scene_search.h"
#include "server/world/battle_services.h"
#include "tests/support/rehearsal/named_configs.h"
#include "ui/modals/loading_screen_view.h"

namespace Rehearsal
{

using namespace Mechanic::Battle;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component;
using App::Client::ClientApp;
using App::Client::Battle::BattleFacade;
using Lib::Engine::ArgumentError;
using Lib::Engine::Clock;
using Lib::Engine::Deref;
using Space::TransformComponent;

std::string Stage::ObstacleToOpening()
{
    const bool isLoggedIn = ClientApp::InstanceExists() && ClientApp::Instance().ProfileGuid() != Guid();
    if (!isLoggedIn || !ClientApp::Instance().Facade() || ClientApp::Instance().PendingFacade() || BattleFacade::Find())
        return "the client is not in its menus";
    return {};
}

Stage::Stage(Plan plan) : Server(ClientApp::Instance().ProfileGuid(), plan)
{
    auto& client = ClientApp::Instance();
    Deref(client.Facade().get())
        .Transitioned.Raise(client.Environment().Builder().CreateBattleFacade(
            Server.Line, std::string(Server.GetSceneName()), plan.SquadCapacity));
    StartFiber(*this, Run());
}

Stage::~Stage() { StopFibers(); }

void Stage::Leave()
{
    auto& battle = Deref(BattleFacade::Find());
    battle.DisposeConnection();
    battle.TransitionToMeta(false);
}

std::string Stage::Obstacle()
{
    auto* facade = dynamic_cast<BattleFacade*>(ClientApp::Instance().Facade().get());
    if (!facade || !Server.CurrentBattle() || Lib::Engine::UI::ModalWindows::LoadingScreenView::IsShown())
        return "the battle is still loading";
    if (Battle().IsPlayerDeployed(Server.Player()) && !facade->BattleScope().WorldReadyToPlay())
        return "the player's fighter has no view";
    if (Battle().IsPlayerDeployed(Server.Player()) && Lib::Engine::FindFirst<App::Client::Battle::Views::DeployView>())
        return "the count is still running";
    return {};
}

Lib::Engine::Fiber Stage::Run()
{
    while (true)
    {
        co_await Lib::Engine::NextFrame();
        // its map is about to go
        if (auto* next = ClientApp::Instance().PendingFacade().get(); next && !dynamic_cast<BattleFacade*>(next))
            co_return Server.Close();

        Server.OnUpdate();
        for (auto& [name, member] : _members)
            Act(member);
    }
}

void Stage::Act(Member& member)
{
    auto& entities = Entities();
    if (!entities.Has<Stats::TagAlive>(member.Self))
        return;

    if (member.Direction)
    {
        entities.Set(member.Self, Movement::DesiredVelocity{*member.Direction});
        entities.Set(member.Self, Movement::DesiredLookDirection{*member.Direction});
    }
    if (member.HeldAbility && Clock::Now() >= member.ReleaseTime)
        Battle().World().FindSystem<System::CastingSystem>()->InteractiveMobCastUpdate(
            member.Self, *std::exchange(member.HeldAbility, nullptr), {0, 0},
            Mechanic::Inventory::Model::AbilityActionEventEnum::Released);
}

Impl::Server::BattleWorld& Stage::Battle() { return Deref(Server.CurrentBattle()); }

Stage::Member& Stage::MemberNamed(const std::string& name)
{
    if (name == Me)
        _members.try_emplace(Me, Battle().GetPlayerSubject(Server.Player()).Entity);
    auto found = _members.find(name);
    if (found == _members.end() || !Entities().Exists(found->second.Self))
        throw ArgumentError("nobody on the stage is called " + name);
    return found->second;
}

Entity Stage::Find(const std::string& name) { return MemberNamed(name).Self; }

Vector2 Stage::PlaceOf(const std::string& name)
{
    return Entities().Get<TransformComponent>(Find(name)).Position - Server.Origin();
}

void Stage::AddFighter(const std::string& name, const Role& role, Vector2 place)
{
    _members.insert_or_assign(name, Member{Server.AddFighter(role, Server.Origin() + place)});
}

void Stage::AddActor(const std::string& name, const std::string& config, Vector2 place, bool hasMind)
{
    const auto actor =
        CreateActorAtPosition(Entities(), Battle().Services().Identities, Server.Origin() + place,
                              std::numbers::pi_v<float>, ConfigNamed<Configs::Actor::ActorConfig>(config));
    Entities().Remove<ECS::Disabled>(actor);
    if (!hasMind)
        Entities().Remove<Mob::StateBrainSeekingOfAim>(actor);
    _members.insert_or_assign(name, Member{actor});
}

void Stage::AddLoot(const std::string& item, Vector2 place, int level)
{
    auto& services = Battle().Services();
    const auto at = Server.Origin() + place;
    services.LootRegistry.CreateStatic(
        Entities(), services.Identities,
        ResourceId<Configs::LootConfig>::GetId(ConfigNamed<Configs::IItemConfig>(item).LootConfig()),
        std::uint16_t(level), {at.x, 0, at.y}, 0);
}

void Stage::Clear()
{
    auto& entities = Entities();
    ECS::Query(entities.MakeQuery().All<Identity, Loot::LootComponent>()).ForEach([&](Identity& loot) {
        Battle().Services().LootRegistry.Remove(loot.Value);
    });
    entities.DestroyEntities(
        entities.MakeQuery().Any<Actor::ActorIdComponent, Loot::LootComponent>().IncludeDisabled());
}

void Stage::Move(const std::string& name, Vector2 place)
{
    Entities().Get<TransformComponent>(Find(name)).SetWorldPosition(Entities(), Server.Origin() + place);
}

void Stage::SetCircle(Vector2 centre, float radius)
{
    auto& zone = Entities().GetSingleton<DeathZone::DeathZone>();
    zone.LastPosition = zone.CurrentPosition = centre;
    zone.LastRadius = zone.CurrentRadius = radius;
}

void Stage::SetNextCircle(Vector2 centre, float radius)
{
    auto& zone = Entities().GetSingleton<DeathZone::DeathZone>();
    zone.NextPosition = centre;
    zone.NextRadius = radius;
}

void Stage::Turn(const std::string& name, Vector2 direction)
{
    const auto who = Find(name);
    Entities().Get<TransformComponent>(who).Face(Entities(), direction);
    if (auto* look = Entities().Find<Movement::LookDirection>(who))
        look->Value = glm::normalize(direction);
    if (auto* wanted = Entities().Find<Movement::DesiredLookDirection>(who))
        wanted->Value = direction;
}

void Stage::Dress(const std::string& name, const std::string& item, const std::string& color, int level)
{
    const auto fighter = Find(name);
    Entities().Get<Component::Inventory::EquippedItems>(fighter).Replace(
        &ConfigNamed<Configs::AWearableItemConfig>(item), std::uint16_t(level), nullptr,
        color.empty() ? nullptr : &ConfigNamed<Configs::ItemColorConfig>(color));
    Entities().Remove<Stats::TagStatsAreUpdated>(fighter);
    Battle().UpdateInventoryByPlayerEntity(fighter);
}

void Stage::SetHealth(const std::string& name, float share)
{
    const auto who = Find(name);
    Entities().Get<Stats::Health>(who).Value =
        Lib::Engine::RoundTo<std::int32_t>(share * float(Entities().Get<Stats::HealthMax>(who).Value));
}

void Stage::Hurt(const std::string& name, int amount, bool isCritical)
{
    using namespace Events::Impl::Server;
    const auto who = Find(name);
    auto& health = Entities().Get<Stats::Health>(who);
    health.Value = std::clamp(health.Value - amount, 0, Entities().Get<Stats::HealthMax>(who).Value);

    const auto place = Entities().Get<TransformComponent>(who).Position;
    const Events::Payload::HealthChangedEvent change(who, -amount, {.IsCrit = isCritical, .IsHeal = amount < 0});
    EventComponentSystem::CreateEvent(Entities(), change, who, place, EventClientImportance::NotImportant);
    if (amount > 0)
    {
        const auto subject = Entities().Get<Identity>(who).CreateSubject(who);
        EventComponentSystem::CreateEvent(Entities(), Events::Payload::DamageEvent{Entity::Null, subject.Id, subject},
                                          place, EventClientImportance::NotImportant);
    }
}

void Stage::Strike(const std::string& name, const std::optional<std::string>& killer)
{
    Entities().Get<Stats::LastActingOnMe>(Find(name)).Value =
        killer ? Find(*killer) : Battle().GetDeathZoneSubject().Entity;
    SetHealth(name, 0);
}

void Stage::GiveStatus(const std::string& name, const std::string& status, float seconds)
{
    const auto holder = ConfigNamed<Configs::StatusConfig>(status).CreateStatusHolder(Entities(), Entity::Null,
                                                                                      Find(name), {}, seconds);
    Entities().Get<Lifecycle::TimelineComponent>(holder).IsPaused = false;
}

void Stage::MarkAsWinner(const std::string& name) { Entities().Add<Snapshot::TagBattleWin>(Find(name)); }

void Stage::SendToAstralWorld(const std::string& name)
{
    constexpr float Seconds = 600;
    Entities().Remove<Stats::InRealWorld>(Find(name));
    Entities().Add(Find(name), Stats::InAstralWorld{Seconds});
}

void Stage::LeaveAstralWorld(const std::string& name)
{
    System::AstralWorldSystem::StartExitingAstralWorld(Entities(), Find(name));
}

void Stage::Walk(const std::string& name, Vector2 direction) { MemberNamed(name).Direction = direction; }

void Stage::Cast(const std::string& name, const std::string& abilityName, Vector2 way, double heldSeconds)
{
    auto& member = MemberNamed(name);
    auto& ability = ConfigNamed<Configs::AbilityConfig>(abilityName);
    auto& world = Battle().World();
    world.FindSystem<System::CooldownSystem>()->DecreaseAbilityCooldown(
        member.Self, ResourceId<Configs::AbilityConfig>::GetId(&ability),
        ability.CooldownDuration() * float(ability.CooldownCount));

    auto* items = Entities().Find<Component::Inventory::EquippedItems>(member.Self);
    const auto type =
        items && items->ActiveWeaponAbility() == &ability ? Configs::AbilityType::Attack : Configs::AbilityType::Skill;
    const auto joystick = ability.AutoAimRadius() > 0 ? way / ability.AutoAimRadius() : glm::normalize(way);
    if (!world.FindSystem<System::CastingSystem>()->TryStartCasting(member.Self, &ability, type, joystick,
                                                                    System::CastingSystem::NoSlot))
        throw Lib::Engine::InvalidOperationError(name + " cannot cast now");

    member.HeldAbility = ability.InteractiveCasting ? &ability : nullptr;
    member.ReleaseTime = Clock::Now() + heldSeconds;
}

}
