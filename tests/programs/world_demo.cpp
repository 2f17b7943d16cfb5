// Prints what the game's content and settings make of this process. Then runs two battle worlds: in the first, objects
// move, timers ring and events tell of it; all of that is cut into packets, from which the second world learns it.
//
//   world_demo [--ticks N] [--flags FLAG,FLAG...]   and the options of the game
//
// Run it where content/ lies. Ends with 1 when the second world has learned anything else than what happened.

#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/events/event_component_system.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/identity/identity_fabric.h"
#include "battle/foundation/identity/team_id.h"
#include "battle/foundation/lifetime/timer_extensions.h"
#include "battle/foundation/lifetime/timer_systems.h"
#include "battle/foundation/space/transform_component.h"
#include "battle/foundation/space/update_transform_system.h"
#include "battle/foundation/world/world_extensions.h"
#include "config/ab/feature_switcher.h"
#include "config/ab/flag_config.h"
#include "config/app_settings/app_settings.h"
#include "config/game_config/game_config_provider.h"
#include "config/resources/resource_provider.h"
#include "config/scenarios/scenario_config.h"
#include "core/basis/command_line_parser.h"
#include "engine/base/text.h"
#include "engine/loop/clock.h"
#include "engine/loop/frame_loop.h"
#include "tests/support/content_demo.h"
#include "tests/support/packets.h"

#include <cmath>
#include <cstdio>
#include <map>

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Shared;
using namespace Mechanic::Battle::Impl::Shared::Component;
using namespace Mechanic::Battle::Events::Impl::Server;
namespace Systems = Mechanic::Battle::Impl::Shared::System;
using App::Client::Shared::ABTesting::ABTestingContext;
using App::Client::Shared::ABTesting::FeaturesData;
using App::Client::Shared::ABTesting::FeatureSwitcher;
using App::Settings::AppSettings;
using ECS::Archetype;
using ECS::Entity;
using Lib::Basis::CommandLineParser;
using Mechanic::Battle::Events::Payload::DeathEvent;
using Resources::ResourceId;
using Resources::ResourceProvider;
using Space::TransformComponent;

namespace
{

constexpr int objectCount = 300;

// The purpose of the demo's timers: each object has one, which rings once.
struct Bell
{
    std::uint32_t Object;
};

// What has happened in the first world, and what the second one has heard. By identity.
struct Records
{
    std::map<std::uint32_t, int> Timers, Fired, Heard;
};

struct Packets
{
    ECS::Serialization::Tests::PacketReceiver Player;
    std::size_t Count = 0, Largest = 0;
};

// Every tenth object walks in a circle; the nine after it follow.
class WalkSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>(); }

protected:
    void OnCreate() override { _objects = MakeQuery().All<Identity, TransformComponent>(); }

    void OnUpdate() override
    {
        const auto time = static_cast<float>(Time().Elapsed);
        _objects.ForEach([&](Entity, Identity& identity, TransformComponent& transform) {
            if (transform.Parent != Entity::Null)
                return;
            const float angle = time + static_cast<float>(identity.Value);
            transform.Position = Vector2(600, 600) + 500.0f * Vector2(std::sin(angle), std::cos(angle));
            transform.Rotation = angle;
        });
    }

private:
    ECS::Query _objects;
};

class BellSystem final : public ECS::System
{
public:
    explicit BellSystem(Records& records) : _records(records) {}
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>().Always(); }

protected:
    void OnUpdate() override
    {
        std::vector<std::uint32_t> rung;
        HandleExpiredTimer<Bell>(EntityManager(),
                                 [&](Entity, Timer::Timer&, Bell& bell) { rung.push_back(bell.Object); });
        for (auto object : rung)
        {
            ++_records.Timers[object];
            ++_records.Fired[object];
            World().FindSystem<EventComponentSystem>()->FireEvent(DeathEvent{object, Entity::Null},
                                                                  static_cast<EventClientImportance>(object % 3));
        }
    }

private:
    Records& _records;
};

// Tells the player everything: objects, and events by their importance.
class SendSystem final : public ECS::System
{
public:
    explicit SendSystem(Packets& packets) : _packets(packets) {}
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::LateSimulationSystemGroup>()
            .After<Systems::Transform::UpdateTransformSystem>()
            .Before<EventComponentSystem>();
    }

protected:
    void OnCreate() override
    {
        _objects = MakeQuery().All<Identity, TransformComponent>();
        _events = MakeQuery().All<Mechanic::Battle::Events::EventComponent, EventImportance>();
        _schemas.emplace(EntityManager(), Mechanic::Battle::ReplicatedBattleTypes());
        _serializer.emplace(*_schemas, 8096);
        _generator.emplace(EntityManager(), *_schemas, *_serializer);
    }

    void OnUpdate() override
    {
        _objects.ForEach([&](Entity object, Identity&) { _generator->AddEntity(object); });
        _events.ForEach([&](Entity event, EventImportance& importance) {
            if (importance.Importance == EventClientImportance::Reliable)
                _generator->AddReliableEvent(event);
            else if (importance.Importance == EventClientImportance::Important)
                _generator->AddImportantEvent(event);
            else
                _generator->AddEntity(event);
        });
        _generator->SendSchemasAndSnapshot(_packets.Player, _frame++);
        while (auto packet = _generator->MakeReliableEventsPacket())
            _packets.Player.ReliableEvents.push_back(std::move(*packet));
        if (auto packet = _generator->MakeImportantEventsPacket())
            _packets.Player.ImportantEvents.push_back(std::move(*packet));
        _generator->Clear();
    }

private:
    Packets& _packets;
    ECS::Query _objects;
    ECS::Query _events;
    std::optional<ECS::Serialization::SchemaGenerator> _schemas;
    std::optional<ECS::Serialization::SchemaSerializer> _serializer;
    std::optional<ECS::Serialization::SnapshotPacketGenerator> _generator;
    std::int32_t _frame = 0;
};

// Lets each record of an object take the place of the one before it.
class ReceiveSystem final : public ECS::System
{
public:
    ReceiveSystem(Packets& packets, Records& records) : _packets(packets), _records(records) {}
    static void Declare(ECS::SystemSchedule& runs) { runs.In<ECS::SimulationSystemGroup>().Always(); }

    const std::map<std::uint32_t, Entity>& Objects() const { return _objects; }

protected:
    void OnCreate() override
    {
        _schemas.emplace(EntityManager(), Mechanic::Battle::ReplicatedBattleTypes());
        _deserializer.emplace(*_schemas);
    }

    void OnUpdate() override
    {
        for (auto& packet : std::exchange(_packets.Player.Schemas, {}))
        {
            Streams::NativeBitInputStream stream(packet);
            _deserializer->DeserializeSchemas(stream);
        }
        for (auto& packet : std::exchange(_packets.Player.ReliableEvents, {}))
            Read(packet, false);
        for (auto& packet : std::exchange(_packets.Player.Snapshots, {}))
            Read(packet, false, true);
        for (auto& packet : std::exchange(_packets.Player.ImportantEvents, {}))
            Read(packet, true, true);
    }

private:
    void Read(const std::vector<std::uint8_t>& packet, bool hasPacketId, bool isUnreliable = false)
    {
        if (isUnreliable)
        {
            ++_packets.Count;
            _packets.Largest = std::max(_packets.Largest, packet.size());
        }
        Streams::NativeBitInputStream stream(packet);
        if (hasPacketId)
            _deserializer->DeserializeImportantEventsHeader(stream);
        _deserializer->DeserializeSchemas(stream);
        for (int count = _deserializer->DeserializeEntitiesHeader(stream); count > 0; --count)
        {
            Entity record;
            if (!_deserializer->TryDeserializeEntity(EntityManager(), stream, record))
                return;
            Take(record);
        }
    }

    void Take(Entity record)
    {
        if (auto* identity = EntityManager().Find<Identity>(record))
        {
            auto& known = _objects[identity->Value];
            if (known != Entity::Null)
                EntityManager().DestroyEntity(known);
            known = record;
            return;
        }
        if (auto* event = EntityManager().Find<DeathEvent>(record))
            ++_records.Heard[event->Identity];
        EntityManager().DestroyEntity(record);
    }

    Packets& _packets;
    Records& _records;
    std::map<std::uint32_t, Entity> _objects;
    std::optional<ECS::Serialization::SchemaGenerator> _schemas;
    std::optional<ECS::Serialization::SchemaDeserializer> _deserializer;
};

const Configs::GeneralConfig& GeneralConfig()
{
    return Configs::GameConfigProvider::Instance().GetGameConfig().GeneralConfig;
}

void BuildServer(ECS::World& world, ABTestingContext& flags, Records& records, Packets& packets)
{
    CreateEntityNull(world);
    auto scenarios = ResourceProvider::Instance().Resources<Configs::ScenarioConfig>();
    CreateScenarioData(world, ResourceId<Configs::ScenarioConfig>::GetId(scenarios.front()));
    CreateFeaturesData(world, FeaturesData::Of(FeatureSwitcher(flags)));
    CreateServerStaticData(world.EntityManager(), GeneralConfig().GetServerComponent(), BattleRandomSeed{1});

    CreateAndAddDefaultCommandBufferSystems(world);
    world.AddSystem<Systems::Timer::UpdateServerTimeSystem>();
    world.AddSystem<Systems::Timer::UpdateTimerSystem>();
    world.AddSystem<WalkSystem>();
    world.AddSystem<BellSystem>(records);
    world.AddSystem<Systems::Transform::UpdateTransformSystem>();
    world.AddSystem<SendSystem>(packets);
    world.AddSystem<EventComponentSystem>();
    SortAllSystemAndAddTime(world);

    auto& entities = world.EntityManager();
    IdentityFabric identities(IdentityFabric::SERVER_OWNER_ID);
    Entity leader = Entity::Null;
    for (int i = 0; i < objectCount; ++i)
    {
        auto object = entities.CreateEntity(Archetype::Of<Identity, Teams::TeamId, TransformComponent>());
        const auto identity = identities.AllocateIdentity();
        entities.Set(object, identity);
        entities.Set(object, Teams::TeamId{i % 7});
        if (i % 10 == 0)
            leader = object;
        else
            entities.Set(object, TransformComponent::CreateChild({static_cast<float>(i % 10) * 0.37f, -1}, 0,
                                                                 entities.Get<TransformComponent>(leader), leader,
                                                                 Space::FollowParentModes::PositionAndRotation));
        CreateTimer(entities, 0.1f * static_cast<float>(1 + i % 60), Bell{identity.Value}, object);
    }
}

void BuildClient(ECS::World& world, ABTestingContext& flags, Records& records, Packets& packets)
{
    CreateEntityNull(world);
    CreateFeaturesData(world, FeaturesData::Of(FeatureSwitcher(flags)));
    CreateClientStaticData(world.EntityManager(), GeneralConfig().GetClientComponent());
    CreateAndAddDefaultCommandBufferSystems(world);
    world.AddSystem<ReceiveSystem>(packets, records);
    SortAllSystemAndAddTime(world);
}

template <class T>
void PrintNumbers(const char* name)
{
    std::printf("%s:", name);
    for (auto* resource : ResourceProvider::Instance().Resources<T>())
        std::printf(" %d %s", ResourceId<T>::GetId(resource).Value(), resource->Name().c_str());
    std::printf("\n");
}

void PrintProcess()
{
    std::string roles;
    for (auto [runs, role] : {std::pair(AppSettings::ShouldRunServer(), "battle server"),
                              {AppSettings::ShouldRunClient(), "client"},
                              {AppSettings::ShouldRunTutorialServer(), "tutorial server"}})
        if (runs)
            roles += (roles.empty() ? "" : ", ") + std::string(role);
    std::printf("roles: %s\n", roles.c_str());
    auto meta = AppSettings::GetMetaServerCredentials();
    std::printf("battle server %s:%u, tutorial server port %u, meta server %s:%u\n", AppSettings::GetServerIp().c_str(),
                AppSettings::GetServerPort(), AppSettings::GetTutorialServerPort(), meta.Address.c_str(), meta.Port);
    std::printf("scene %s, interest radius %g\n", AppSettings::GetBattleMapSceneName().data(),
                static_cast<double>(GeneralConfig().InterestRadius));
    PrintNumbers<Configs::GameConfig>("game configs");
    PrintNumbers<Configs::ScenarioConfig>("scenarios");
    PrintNumbers<Mechanic::FlagConfig>("flags");
    std::printf("%zu preloaded assets, hash of their ids %08x\n", ResourceProvider::Instance().AllResources().size(),
                ResourceProvider::Instance().Hash());
}

int CountEqualObjects(ECS::World& server, ECS::World& client)
{
    int equal = 0;
    auto& received = client.FindSystem<ReceiveSystem>()->Objects();
    ECS::Query objects = server.EntityManager().MakeQuery().All<Identity, Teams::TeamId, TransformComponent>();
    objects.ForEach([&](Entity, Identity& identity, Teams::TeamId& team, TransformComponent& transform) {
        auto found = received.find(identity.Value);
        if (found == received.end())
            return;
        auto& copy = client.EntityManager().Get<TransformComponent>(found->second);
        auto isNear = [](float a, float b) { return std::abs(a - b) < 0.0101f; };
        equal += isNear(copy.Position.x, transform.Position.x) && isNear(copy.Position.y, transform.Position.y) &&
                 isNear(copy.Rotation, transform.Rotation) &&
                 client.EntityManager().Get<Teams::TeamId>(found->second).Id == team.Id;
    });
    return equal;
}

bool RunBattle(std::uint32_t ticks, ABTestingContext& flags)
{
    Records records;
    Packets packets;
    ECS::World server("battle_1"), client("ClientWorld");
    BuildServer(server, flags, records, packets);
    BuildClient(client, flags, records, packets);
    AddWorldToPlayerLoop(server);
    AddWorldToPlayerLoop(client);

    // An event is heard one tick after it was fired, so those of the last tick come too late.
    auto expected = records.Fired;
    for (std::uint32_t tick = 0; tick < ticks; ++tick)
    {
        expected = records.Fired;
        RunFrame(Clock::FixedStep());
    }

    const int equal = CountEqualObjects(server, client);
    int twice = 0;
    for (auto& [object, count] : records.Timers)
        twice += count > 1;
    std::printf("%u ticks: %d objects equal in both worlds to the hundredth\n", ticks, equal);
    std::printf("%zu unreliable packets, the largest of %zu bytes\n", packets.Count, packets.Largest);
    std::printf("%zu timers have rung, %d of them twice; %zu events heard, %s\n", records.Timers.size(), twice,
                records.Heard.size(), records.Heard == expected ? "each once" : "NOT those that were fired");

    RemoveWorldFromPlayerLoop(server);
    RemoveWorldFromPlayerLoop(client);
    return equal == objectCount && packets.Largest <= 488 && twice == 0 && records.Heard == expected;
}

}

int main(int count, char** arguments)
{
    ABTestingContext flags;
    return RunContentDemo(count, arguments, [&] {
        ECS::RegisterComponent<Bell>("Bell");
        if (auto names = CommandLineParser::GetArgumentValue("--flags"))
        {
            std::vector<std::string> list;
            for (auto name : Split(*names, ','))
                list.emplace_back(name);
            flags.SetFlags(list);
            Mechanic::ABConfigContext::SetClientFlags(list);
        }
        AppSettings::FlagSource = [&] { return &flags; };

        PrintProcess();
        return RunBattle(CommandLineParser::GetUIntArgumentValue("--ticks").value_or(150), flags);
    });
}
