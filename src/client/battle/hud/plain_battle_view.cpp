/*
 * Writes health and the number of living fighters into one label while the battle stage lasts, and
 * lets a key collect loot. Each update reads the entities, handles the key and then formats the
 * text into a buffer that is used again.
 */
#include "client/battle/hud/plain_battle_view.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/factory/static_data.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "client/battle/facade/battle_facade.h"
#include "client/battle/identities/identity_proxy.h"
#include "engine/describe/type_builder.h"
#include "engine/ecs/world.h"
#include "engine/input/input.h"
#include "engine/scene/transform.h"
#include "engine/ui/text_label.h"

#include <fmt/format.h>
#include <glm/geometric.hpp>

namespace App::Client::Battle::Views
{

using namespace Lib::Engine;
using namespace Mechanic::Battle::Impl::Shared::Component;
using Mechanic::Battle::Impl::Client::IdentityProxy;
using Stage = State::BattleViewState::Stage;

namespace
{

// Does nothing without a predicted fighter that has a view, or without loot. There is no limit on
// distance here: the nearest is requested however far away it is.
void PickUpNearestLoot(BattleFacade& facade, ECS::EntityManager& entities)
{
    using Mechanic::Battle::Impl::Client::Component::TagClientSidePredicted;
    auto* fighter =
        entities.Find<IdentityProxy>(ECS::Query(entities.MakeQuery().All<TagClientSidePredicted>()).FindSingle());
    if (!fighter)
        return;

    const IdentityProxy* nearest = nullptr;
    auto distanceTo = [&](const IdentityProxy& view) {
        return glm::distance(view.GetTransform().Position(), fighter->GetTransform().Position());
    };
    ECS::Query(entities.MakeQuery().All<Loot::LootComponent, IdentityProxy>()).ForEach([&](IdentityProxy& loot) {
        // The strict comparison keeps the first of equals: of distances 4, 2 and 2 the second is
        // taken.
        if (!nearest || distanceTo(loot) < distanceTo(*nearest))
            nearest = &loot;
    });
    if (nearest)
        facade.CollectLoot(nearest->Value);
}

}

void PlainBattleView::Describe(TypeBuilder<PlainBattleView>& type)
{
    type.Define<SceneBehaviour>({FIELD(_label, .Required = true)});
}

void PlainBattleView::OnUpdate()
{
    auto* facade = BattleFacade::Find();
    // Outside the battle stage the label is left alone and keeps its last text.
    if (facade && facade->BattleScope().State().CurrentStage == Stage::Battle)
        _label->SetCaption(Fight(*facade));
}

// The answer points into _standing and holds only until the next call changes it, so it must be
// used at once. Without a world it is empty, which blanks the label.
std::string_view PlainBattleView::Fight(BattleFacade& facade)
{
    auto* world = facade.BattleScope().World();
    if (!world)
        return {};
    ReadServerData(world->EntityManager());

    if (Input::WentDown(Key::F))
        PickUpNearestLoot(facade, world->EntityManager());

    _standing.clear();
    fmt::format_to(std::back_inserter(_standing), "Health {}, {} alive. F picks up", _health, _fightersAlive);
    return _standing;
}

// A value that cannot be found keeps what was read before, or 0 if it never was, so a missing
// component does not make the text jump.
void PlainBattleView::ReadServerData(ECS::EntityManager& entities)
{
    if (auto* status = entities.FindSingleton<Mechanic::Battle::Impl::Shared::BattleStatus>())
        _fightersAlive = status->NumPlayersAlive;

    auto fighter = entities.FindSingletonEntity(ECS::ComponentTypeOf<Snapshot::TagMainPlayer>());
    if (auto* health = entities.Find<Stats::Health>(fighter))
        _health = health->Value;
}

}
