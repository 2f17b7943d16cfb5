#pragma once

#include "client/battle/identities/clean_up_systems.h"
#include "client/presentation/loot/loot_icon_systems.h"
#include "config/loot/general_loot_config.h"

#include <span>
#include <vector>

namespace Lib::Engine
{
class Camera;
}

namespace Mechanic::Battle::Impl::Client::System
{

// An icon in the heap, in units of the canvas.
struct PlacedLootIcon
{
    bool IsActive = false;
    bool IsFighter = false; // he stays where he is, and icons make way to his sides
    Vector2 Size{0, 0};
    Vector2 Origin{0, 0}; // where its loot is
    Vector2 Shift{0, 0};  // from there

    Vector2 Position() const { return Origin + Shift; }
};

// Icons of loot that lies close together would cover each other. They push each other away, and drift back to their
// loot where that brings them no closer to an icon in their way. So a heap parts within a few frames, and then rests.
// In the same way they leave the fighters uncovered who stand among them.
//
// Speeds are units per second. Each frame has several sweeps, with a part of the speed in each.
class LootIconLayout
{
public:
    explicit LootIconLayout(const Shared::Configs::GeneralLootConfig& config);

    void CalculateNewIconShifts(std::span<PlacedLootIcon> icons, float seconds) const;

private:
    Vector2 Repulse(const PlacedLootIcon& icon, std::span<const PlacedLootIcon> icons, float seconds) const;
    Vector2 Attract(const PlacedLootIcon& icon, std::span<const PlacedLootIcon> icons, float seconds) const;

    // how far apart their centres must be
    Vector2 RequiredDistance(const PlacedLootIcon& a, const PlacedLootIcon& b) const;

    const int _maxRepulseIterations;
    const float _paddingSize;
    const float _repulseIconSpeed;
    const float _repulseIconMaxSpeed;
    const float _attractIconSpeed;
};

// Puts each icon over its loot, in the frame in which the camera has moved.
class UpdatePositionLootIconSystem final : public ECS::System
{
public:
    static void Declare(ECS::SystemSchedule& runs)
    {
        runs.In<ECS::PresentationSystemGroup>()
            .After<TransformSystemGroup, UpdateLootIconTimerSystem, DestroyChildSystem>();
    }

    explicit UpdatePositionLootIconSystem(const Shared::Configs::GeneralLootConfig& config) : _layout(config) {}

private:
    void OnCreate() override;
    void OnUpdate() override;

    void ReadIcons(const Lib::Engine::Camera& camera);
    void AddFighters(const Lib::Engine::Camera& camera);
    void SetLootIconTransforms();

    const LootIconLayout _layout;
    ECS::Query _lootIconViewGroup;
    ECS::Query _fighters;
    std::vector<PlacedLootIcon> _icons; // of one frame, kept for its memory
};

}
