#include "tests/programs/player/connection_short_cuts.h"

#include "app/client/client_app.h"
#include "app/client/client_environment.h"
#include "app/login/facade_builder.h"
#include "app/meta/client_meta_host.h"
#include "battle/foundation/components/actor_components.h"
#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "client/battle/facade/battle_facade.h"
#include "client/battle/identities/create_identity_system.h"
#include "engine/ecs/world.h"
#include "tests/programs/player/player.h"
#include "tests/support/relay.h"

namespace Walks
{

using namespace Mechanic::Battle::Impl::Client::Component;
using namespace Mechanic::Battle::Impl::Shared::Component;
using App::Client::Battle::BattleFacade;
using Lib::Engine::ECS::Entity;
using Lib::Engine::ECS::Query;
using Mechanic::Battle::Impl::Client::IdentityProxy;

namespace
{

std::optional<Lib::Engine::Relay> relay;

void EnterThroughRelay(Player& player)
{
    auto* battle = BattleFacade::Find();
    if (!battle)
        Fail("the client is in no battle");

    const auto port = static_cast<std::uint16_t>(relay.emplace(player.Setting.BattlePort()).Port());
    auto& builder = App::Client::ClientApp::Instance().Environment().Builder();
    battle->Dispose();
    player.Settle();
    battle->Transitioned.Raise(builder.CreateBattleFacade({"127.0.0.1", port},
                                                          App::Client::Meta::ClientMetaHost::Instance().LastBattle,
                                                          battle->GetSceneLoadQueue()[0], 1));
}

Obstacle FindFaultOfViews()
{
    auto* battle = BattleFacade::Find();
    auto* world = battle ? battle->BattleScope().World() : nullptr;
    if (!world)
        return "there is no battle";

    auto& entities = world->EntityManager();
    auto& views = *world->FindSystem<Mechanic::Battle::Impl::Client::System::CreateIdentitySystem>();
    if (Query(entities.MakeQuery().All<TagClientSidePredicted, TagCameraTarget>()).IsEmpty())
        return "the camera is not on the own fighter";
    if (!entities.HasSingleton<Mechanic::Battle::Impl::Shared::BattleRandomSeed>())
        return "no snapshot has come";

    Obstacle fault;
    auto bodies = [&] {
        return entities.MakeQuery()
            .Any<Snapshot::TagPlayer, Inventory::PlayerClassComponent, Actor::ActorIdComponent, Loot::LootComponent>();
    };
    Query(bodies().All<Identity>()).ForEach([&](Identity& identity) {
        if (!entities.Exists(views.FindView(identity.Value)))
            fault = identity.ToString() + " has no view";
    });
    Query(bodies().All<IdentityProxy>()).ForEach([&](Entity view, IdentityProxy& proxy) {
        if (views.FindView(proxy.Value) != view)
            fault = proxy.Name() + " is a view too many";
    });
    return fault;
}

}

Action UseRelay(Words& words)
{
    if (words.Take("on"))
        return EnterThroughRelay;

    const bool isCut = words.Take("cut");
    if (!isCut && !words.Take("mend"))
        throw Lib::Engine::FormatError("expected on, cut or mend");
    return [isCut](Player&) {
        if (!relay)
            Fail("there is no relay");
        relay->IsCut = isCut;
    };
}

Action Kill(Words& words)
{
    return [name = words.Name()](Player& player) {
        if (name == "client")
            player.Restart(Player::Farewell::None);
        player.Programs.Kill(name);
    };
}

Action ExpectViews(Words&)
{
    return [](Player& player) { player.WaitUntil(60, [] { return FindFaultOfViews(); }); };
}

}
