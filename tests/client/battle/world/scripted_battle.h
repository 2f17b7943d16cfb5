#pragma once

#include "app/login/i_facade_builder.h"
#include "battle/foundation/component_table/component_table.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/lifetime/timer.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/foundation/space/transform_component.h"
#include "client/battle/facade/battle_facade.h"
#include "client/battle/identities/create_identity_system.h"
#include "engine/ecs/world.h"
#include "net/battle/protocol/events/world_events.h"
#include "tests/support/packets.h"
#include "tests/support/program_test.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Api::Protocol::Message::Events;
using App::Client::Battle::BattleFacade;
using Lib::Engine::Format;
using Lib::Engine::SceneNode;
using Lib::Engine::Vector3;
using Shared::Component::Identity;
using Shared::Component::Snapshot::TagMainPlayer;
using Shared::Component::Snapshot::TagPlayer;
using Shared::Component::Space::TransformComponent;

// A real client in a battle, without screens. The test is its server, and its application.
class ScriptedBattle : public ProgramTest, private App::Client::IFacadeBuilder, private Lib::Net::IClientResource
{
protected:
    static constexpr double FrameTime = 1.0 / 60;
    static constexpr std::uint32_t Me = 1, Rival = 2;

    struct Line final : Lib::Net::IClientConnection
    {
        void Call(const Lib::Net::Payload& call, Lib::Engine::DeliveryMethod method) override;
        void Dispose() override {}

        std::string Calls; // the reliable ones
    };

    ScriptedBattle();
    ~ScriptedBattle() override;

    // Anew: connected, with a camera, and with the names of Me and Rival.
    void Begin();

    // Only the first step of that: the server has said nothing yet.
    void Open();

    // What the resolver does when the scenes are there: from now on it is the application's facade.
    void Listen();

    void Run(int frames = 1);
    void Send(const IBaseEvent& event);
    void Name(std::uint32_t player, std::string name);

    // an entity of the server
    template <class... Components>
    Entity Make(Components... components)
    {
        return With(Server->Entities.CreateEntity(), components...);
    }

    template <class... Components>
    Entity With(Entity entity, Components... components)
    {
        (Server->Entities.Add(entity, components), ...);
        return entity;
    }

    Entity Fighter(std::uint32_t identity, Vector2 position = {});
    Entity Actor(std::uint32_t identity, std::string_view name = "Wolf", Vector2 position = {});

    // Packets of the real serializer. The client has been sent their schemas. A snapshot also tells the time.
    Bytes Snapshot(std::vector<Entity> entities);
    Bytes Reliable(Entity event);
    Bytes Important(Entity event);

    // The next snapshot with these, and the end of those; then one frame.
    void Tick(std::vector<Entity> entities, std::vector<std::uint32_t> destroyed = {});

    template <class T>
    static ResourceId<T> IdOf(const std::string& path)
    {
        return ResourceId<T>::GetId(Preload::Resources().FindAtPath<T>(path));
    }

    ECS::EntityManager& Entities() { return Facade->BattleScope().World()->EntityManager(); }
    System::CreateIdentitySystem& Views();
    Entity ViewOf(std::uint32_t identity) { return Views().FindView(identity); }
    SceneNode* NodeOf(std::uint32_t identity);

    // the identities of all views in the world, also the fading ones: "1 2 7"
    std::string Shown();

    // since the last call; none may be left at the end
    int TakeErrors();

    std::optional<ECS::Serialization::Tests::Server> Server;
    std::int32_t TeamSize = 1; // from the next battle on
    std::int32_t ServerFrame = 0;
    float ServerTime = 100;

    std::optional<Reconnect::Impl::Client::ReconnectMechanic> Reconnection;
    std::vector<std::shared_ptr<Line>> Lines; // one for each attempt
    std::shared_ptr<BattleFacade> Facade;
    Lib::Engine::Ref<SceneNode> Camera;
    std::string Transitions; // "menus" or "menus with place 3", for each

private:
    void End();
    void SendSchemas();

    std::shared_ptr<Lib::Net::IClientConnection> CreateConnection(const Lib::Engine::Guid&) override;

    FacadePtr CreateMetaFacade(FinishData finishData, bool startBattleOnLoad) override;
    FacadePtr CreateNewMetaFacade(const std::string&, std::uint32_t, FinishData) override { return nullptr; }
    FacadePtr CreateBattleFacade(const App::Settings::IpEndpoint&, std::string, std::string, std::int32_t) override
    {
        return {};
    }
    App::NetworkHolder& NetworkHolder() const override { throw Lib::Engine::Error("There is no network."); }
    ConnectionContext GetConnectionContext() const override { throw Lib::Engine::Error("There is no meta server."); }

    std::size_t _readLines = 0;
};

}
