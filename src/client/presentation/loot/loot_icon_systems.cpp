#include "client/presentation/loot/loot_icon_systems.h"

#include "battle/foundation/components/client_components.h"
#include "battle/foundation/components/inventory_components.h"
#include "battle/foundation/components/life_components.h"
#include "battle/foundation/components/loot_components.h"
#include "battle/foundation/components/view_components.h"
#include "battle/foundation/events/replicated_payloads.h"
#include "battle/foundation/replication/snapshot_components.h"
#include "battle/match/loot/loot_exchange_system.h"
#include "client/presentation/loot/flying_loot.h"
#include "client/presentation/loot/loot_icon.h"
#include "client/presentation/loot/loot_icon_layout.h"
#include "config/game_config/game_config_provider.h"
#include "config/items/wearable_item_config.h"
#include "config/loot/loot_config.h"
#include "core/math/vector_extension.h"
#include "engine/ecs/scene_node_entity.h"
#include "engine/ecs/world.h"
#include "engine/scene/scene_node.h"
#include "engine_support/pooling/object_pool.h"

namespace Mechanic::Battle::Impl::Client::System
{

using namespace Client::Component;
using Events::Payload::AutoLootTimerEvent;
using Lib::Engine::Mathematics::VectorExtension;
using Lib::Engine::Pooling::ObjectPool;
using Shared::Component::Inventory::EquippedItems;
using Shared::Component::Loot::ItemComparison;
using Shared::Component::Loot::LootComponent;
using Shared::Component::Snapshot::TagMainPlayer;
using Shared::Configs::AWearableItemConfig;

static const Shared::Configs::GeneralLootConfig& Rules()
{
    return Shared::Configs::GameConfigProvider::Instance().GetGameConfig().GeneralLootConfig;
}

void CreateLootIconSystem::OnCreate()
{
    RequireSingleton<TagMainPlayer>();
    RequireSingleton<LootIconContainerProxy>();
    _withoutIcon = MakeQuery().All<LootComponent, IdentityProxy>().None<TagHasChildComponent>();
    _autolootTimerDuration = Rules().AutolootTimerDuration;
}

void CreateLootIconSystem::OnUpdate()
{
    auto& entities = EntityManager();
    if (!entities.Has<Shared::Component::Stats::InRealWorld>(entities.SingletonEntity<TagMainPlayer>()))
        return;

    auto& container = entities.GetSingleton<LootIconContainerProxy>();
    int created = 0;
    _withoutIcon.ForEach([&](Entity loot, LootComponent&) {
        if (created < MAX_ICON_CREATED_PER_FRAME)
            created += CreateIcon(loot, container);
    });
}

bool CreateLootIconSystem::CreateIcon(Entity loot, const LootIconContainerProxy& container)
{
    auto& entities = EntityManager();
    auto* config = entities.Get<LootComponent>(loot).ConfigId.Resource();
    if (!config || !config->ItemConfig || !config->IsInteractive())
        return false;

    auto& node = ObjectPool::Take(container.LootIconBlueprint, &container.Node());
    const Entity icon = node.FindComponent<ECS::SceneNodeEntity>()->Entity();
    entities.Add(icon, ParentComponent{loot});
    entities.Add(icon, LootIconViewShiftComponent{});
    entities.Add<TagHasChildComponent>(loot);
    entities.Get<LootIconViewProxy>(icon).Init(entities.Get<IdentityProxy>(loot).Value, config->ItemConfig->Sprite(),
                                               config->ItemConfig->Color(), _autolootTimerDuration);
    return true;
}

// As auto-loot sees it, which leaves an equal item lying; the player is shown no worse one.
static ItemComparison Compare(const EquippedItems& worn, const AWearableItemConfig& item, std::uint16_t level)
{
    const auto own = worn.GetItemBySlot(item.ItemSlot());
    const auto comparison = own.CompareWithLevel(item, level);
    const bool isEqual =
        comparison == ItemComparison::Worse && own.Level == level && own.ItemConfig.Resource()->Grade == item.Grade;
    return isEqual ? ItemComparison::Neutral : comparison;
}

void UpdateLootIconVisibilitySystem::OnCreate()
{
    RequireSingleton<TagCameraTarget>();
    _icons = MakeQuery().All<ParentComponent, LootIconViewProxy>();
    _collectingRadius = Rules().CollectingRadius;
}

void UpdateLootIconVisibilitySystem::OnUpdate()
{
    ++_frameCount;
    auto& entities = EntityManager();
    if (auto* worn = entities.Find<EquippedItems>(entities.FindSingletonEntity(ECS::ComponentTypeOf<TagMainPlayer>())))
        _worn = *worn;
    const auto* watched = entities.Find<IdentityProxy>(entities.SingletonEntity<TagCameraTarget>());
    if (!watched)
        return;
    const auto position = VectorExtension::To2D(watched->GetTransform().Position());

    _icons.ForEach([&](ParentComponent& parent, LootIconViewProxy& icon) {
        const auto* view = entities.Find<IdentityProxy>(parent.Value);
        const auto* loot = entities.Find<LootComponent>(parent.Value);
        if (!view || !loot || (view->Value + _frameCount) % TIME_SLICES_COUNT != 0)
            return;

        // as the server decides it
        const auto place = VectorExtension::To2D(view->GetTransform().Position());
        const bool isInReach = glm::distance(place, position) <= _collectingRadius &&
                               !Shared::System::LootExchangeSystem::IsBehindObstacle(position, place);
        if (!isInReach)
            return icon.SetActive(false);

        auto* item = dynamic_cast<const AWearableItemConfig*>(loot->ConfigId.Resource()->ItemConfig);
        icon.SetActive(true, item && _worn ? Compare(*_worn, *item, loot->Level) : ItemComparison::Neutral);
    });
}

void UpdateLootIconTimerSystem::OnCreate()
{
    _autoLootTimerEventQuery = MakeQuery().All<AutoLootTimerEvent, PacketFrameComponent, TagDataFromServer>();
    _icons = MakeQuery().All<LootIconViewProxy>();
}

void UpdateLootIconTimerSystem::OnUpdate()
{
    // Of one frame's events the last counts, but its end of a countdown may come before the next one's start.
    _autoLootTimerEventQuery.ForEach([&](AutoLootTimerEvent& event, PacketFrameComponent& frame) {
        const bool isAbort = event.LootIdentity == AutoLootTimerEvent::ABORT_IDENTITY;
        if (frame.Value < _autoLootFrame || (frame.Value == _autoLootFrame && isAbort))
            return;
        _autoLootFrame = frame.Value;
        _autoLootIdentity = event.LootIdentity;
    });

    _icons.ForEach([&](LootIconViewProxy& icon) {
        const bool isAutoLooted = icon.GetLootIdentity() == _autoLootIdentity;
        if (isAutoLooted && !icon.IsAutoLooting())
            icon.StartCoolDown();
        else if (!isAutoLooted && icon.IsAutoLooting())
            icon.StopCoolDown();
    });
}

void AddLootSystems(ECS::World& world, const IdentityMap& identities)
{
    world.AddSystem<CreateLootIconSystem>();
    world.AddSystem<UpdateLootIconVisibilitySystem>();
    world.AddSystem<UpdateLootIconTimerSystem>();
    world.AddSystem<StartFlyingLootSystem>(identities);
    world.AddSystem<UpdatePositionLootIconSystem>(Rules());
}

}
