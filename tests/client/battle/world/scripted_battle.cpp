#include "tests/client/battle/world/scripted_battle.h"

#include "app/client/client_app.h"
#include "battle/actors/actor_config.h"
#include "battle/foundation/components/fighter_components.h"
#include "battle/foundation/components/life_components.h"
#include "client/battle/world/camera_proxy.h"
#include "config/classes/player_class_config.h"
#include "engine/describe/type_names.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/loop/application.h"
#include "engine/loop/clock.h"
#include "engine/render/camera.h"
#include "engine/render/camera_rig.h"
#include "net/battle/protocol/events/state_events.h"
#include "net/battle/protocol/events/world_events.h"
#include "net/battle/protocol/message_union.h"

namespace Mechanic::Battle::Impl::Client
{

using namespace Lib::Engine;

void ScriptedBattle::Line::Call(const Lib::Net::Payload& bytes, DeliveryMethod method)
{
    if (method == DeliveryMethod::Unreliable)
        return;
    const auto call = Api::Protocol::Message::CALLS.Read(bytes);
    auto& record = *call;
    Calls += ShortNameOf(FullNameOf(typeid(record))) + " ";
}

ScriptedBattle::ScriptedBattle()
{
    SetStartupHooks(StartupStage::AfterFirstScene, {});
    LoadGameContent();
    ActivateSceneNow(MakeScene("Scenes/Empty", SceneMode::Single));
    Begin();
}

ScriptedBattle::~ScriptedBattle()
{
    End();
    for (auto& line : Log.Lines() | std::views::drop(_readLines))
        EXPECT_TRUE(line.starts_with("Log: ") || line.starts_with("Warning: ")) << line;
}

void ScriptedBattle::End()
{
    if (Facade)
        Facade->Dispose();
    if (App::Client::ClientApp::InstanceExists())
        Destroy(App::Client::ClientApp::Instance().Node());
    Facade.reset();
    Run(2);
    if (Camera)
        Destroy(*Camera);
    Lines.clear();
    Transitions.clear();
}

void ScriptedBattle::Open()
{
    End();
    Server.emplace(ReplicatedBattleTypes());
    Reconnection.emplace();

    const std::shared_ptr<IClientResource> lent(std::shared_ptr<void>(), static_cast<IClientResource*>(this));
    auto client = std::make_shared<Api::Client>(Guid::New(), lent, *Reconnection);
    Reconnection->SetConnector(client);
    Facade = std::make_shared<BattleFacade>(BattleMechanic(client), *Reconnection, static_cast<IFacadeBuilder&>(*this),
                                            client, "BattleMap", TeamSize);
    Lines.back()->OnConnect.Raise();
}

void ScriptedBattle::Begin()
{
    Open();

    Camera = &MakeNode("Camera");
    auto proxy = Camera->AddComponent<CameraProxy>();
    proxy->Camera = Camera->AddComponent<Lib::Engine::Camera>();
    proxy->VirtualCamera = Camera->AddComponent<VirtualCamera>();
    proxy->CameraRig = Camera->AddComponent<CameraRig>();
    proxy->CameraRig->Source = proxy->VirtualCamera;
    Camera->AddComponent<ECS::SceneNodeEntity>();

    Name(Me, "Me");
    Name(Rival, "Rival");
    Run();
}

void ScriptedBattle::Listen()
{
    if (!App::Client::ClientApp::InstanceExists())
        MakeNode("Application").AddComponent<App::Client::ClientApp>();
    App::Client::ClientApp::Instance().ReplaceScene(Facade);
    Facade->Transitioned.Add([](const Lib::Scene::FacadePtr&) {});
    Facade->OnResolved();
}

std::shared_ptr<Lib::Net::IClientConnection> ScriptedBattle::CreateConnection(const Guid&)
{
    return Lines.emplace_back(std::make_shared<Line>());
}

ScriptedBattle::FacadePtr ScriptedBattle::CreateMetaFacade(FinishData finishData, bool)
{
    Transitions += finishData ? Format("menus with place {0}", finishData->Place) : "menus";
    return nullptr;
}

void ScriptedBattle::Run(int frames)
{
    while (frames-- > 0)
        RunFrame(FrameTime);
}

void ScriptedBattle::Send(const IBaseEvent& event)
{
    Lines.back()->OnMessage.Raise(Api::Protocol::Message::EVENTS.Write(&event));
}

void ScriptedBattle::Name(std::uint32_t player, std::string name)
{
    Impl::Server::BattlePlayerInfo info;
    info.Name = std::move(name);
    info.PlayerType = Model::BattleViewType::PlayerType::PlayerMale;
    Send(BattlePlayerInfoMappingEvent(BattlePlayerInfoMappingEvent::PlayerInfos{{Identity(player), info}}));
}

Entity ScriptedBattle::Fighter(std::uint32_t identity, Vector2 position)
{
    const Shared::Component::Inventory::PlayerClassComponent playerClass{
        ResourceId<Shared::Configs::PlayerClassConfig>(1), 1};
    const Entity fighter = Make(Identity(identity), TagPlayer{}, playerClass, TransformComponent(position, 0));
    if (identity == Me)
        Server->Entities.Add<TagMainPlayer>(fighter);
    return fighter;
}

Entity ScriptedBattle::Actor(std::uint32_t identity, std::string_view name, Vector2 position)
{
    const auto config = IdOf<Shared::Configs::Actor::ActorConfig>("Config/Actors/" + std::string(name));
    return Make(Identity(identity), Shared::Component::Actor::ActorIdComponent{config},
                TransformComponent(position, 0));
}

void ScriptedBattle::SendSchemas()
{
    while (auto schemas = Server->Packets.TakeNewSchemas(Facade->BattleScope()))
        Send(NewSchemasEvent(schemas));
}

Bytes ScriptedBattle::Snapshot(std::vector<Entity> entities)
{
    Server->Packets.Clear();
    Server->Packets.AddEntityWithEverySnapshotPacket(
        Make(Shared::BattleRandomSeed{1}, Shared::Component::Timer::ServerTime{ServerTime}));
    for (Entity entity : entities)
        Server->Packets.AddEntity(entity);
    SendSchemas();
    return Server->Packets.TryTakeSnapshot().value();
}

Bytes ScriptedBattle::Reliable(Entity event)
{
    Server->Packets.Clear();
    Server->Packets.AddReliableEvent(event);
    SendSchemas();
    return Server->Packets.MakeReliableEventsPacket().value();
}

Bytes ScriptedBattle::Important(Entity event)
{
    Server->Packets.Clear();
    Server->Packets.AddImportantEvent(event);
    SendSchemas();
    return Server->Packets.MakeImportantEventsPacket().value();
}

void ScriptedBattle::Tick(std::vector<Entity> entities, std::vector<std::uint32_t> destroyed)
{
    ++ServerFrame;
    ServerTime += static_cast<float>(Clock::FixedStep());
    Send(SnapshotAndSchemasEvent(Snapshot(std::move(entities)), ServerFrame));
    for (auto identity : destroyed)
        Send(ReliableEvents(Reliable(Make(Events::Payload::DestroyIdentityEvent{identity})), ServerFrame));
    Run();
}

System::CreateIdentitySystem& ScriptedBattle::Views()
{
    return *Facade->BattleScope().World()->FindSystem<System::CreateIdentitySystem>();
}

SceneNode* ScriptedBattle::NodeOf(std::uint32_t identity)
{
    auto* proxy = Entities().Find<IdentityProxy>(ViewOf(identity));
    return proxy ? &proxy->Node() : nullptr;
}

std::string ScriptedBattle::Shown()
{
    std::multiset<std::uint32_t> identities;
    ECS::Query(Entities().MakeQuery().All<IdentityProxy, ECS::SceneNodeEntity>()).ForEach([&](IdentityProxy& view) {
        identities.insert(view.Value);
    });

    std::string text;
    for (auto identity : identities)
        text += (text.empty() ? "" : " ") + std::to_string(identity);
    return text;
}

int ScriptedBattle::TakeErrors()
{
    auto fresh = Log.Lines() | std::views::drop(std::exchange(_readLines, Log.Lines().size()));
    return static_cast<int>(std::ranges::count_if(
        fresh, [](auto& line) { return !line.starts_with("Log: ") && !line.starts_with("Warning: "); }));
}

}
