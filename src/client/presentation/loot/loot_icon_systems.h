#pragma once

#include "battle/foundation/components/inventory_components.h"
#include "client/battle/identities/identity_proxy.h"
#include "client/battle/world/client_system_groups.h"

namespace Mechanic::Battle::Impl::Client
{
class LootIconContainerProxy;
}

// Loot on the ground has an icon, which shows while the watched fighter can reach the loot.
namespace Mechanic::Battle::Impl::Client::System
{

// A heap gets its icons one by one, so that no frame takes long.
class CreateLootIconSystem final : public ECS::System
{
public:
    static constexpr int MAX_ICON_CREATED_PER_FRAME = 1;

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<TransformSystemGroup>();
    }

private:
    void OnCreate() override;
    void OnUpdate() override;

    // whether it has made one
    bool CreateIcon(Entity loot, const LootIconContainerProxy& container);

    ECS::Query _withoutIcon;
    float _autolootTimerDuration = 0;
};

// Each icon is decided in every sixth frame, and keeps its state in between.
class UpdateLootIconVisibilitySystem final : public ECS::System
{
public:
    static constexpr std::uint32_t TIME_SLICES_COUNT = 6;

    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<TransformSystemGroup, CreateLootIconSystem>();
    }

private:
    void OnCreate() override;
    void OnUpdate() override;

    ECS::Query _icons;
    // by the own fighter; once he is down, not every frame has his data
    std::optional<Shared::Component::Inventory::EquippedItems> _worn;
    float _collectingRadius = 0;
    std::uint32_t _frameCount = 0;
};

// Runs the countdown on the icon of the loot that the server is about to pick up.
class UpdateLootIconTimerSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>().After<TransformSystemGroup, UpdateLootIconVisibilitySystem>().Always();
    }

private:
    void OnCreate() override;
    void OnUpdate() override;

    ECS::Query _autoLootTimerEventQuery;
    ECS::Query _icons;
    std::uint32_t _autoLootIdentity = 0; // that of no loot: none
    std::int32_t _autoLootFrame = 0;
};

// these, and those that place the icons and let loot fly
void AddLootSystems(ECS::World& world, const IdentityMap& identities);

}
