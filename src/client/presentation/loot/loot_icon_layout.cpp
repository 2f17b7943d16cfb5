#include "client/presentation/loot/loot_icon_layout.h"

#include "battle/foundation/components/view_components.h"
#include "client/battle/world/camera_proxy.h"
#include "client/presentation/equipment/equipment_proxy.h"
#include "client/presentation/loot/loot_icon.h"
#include "core/logging/debug_logger.h"
#include "core/math/math_extension.h"
#include "core/math/vector_extension.h"
#include "engine/render/camera.h"
#include "engine/ui/canvas/canvas.h"

#include <glm/common.hpp>

namespace Mechanic::Battle::Impl::Client::System
{

using Component::LootIconViewShiftComponent;
using Component::ParentComponent;
using Lib::Engine::Vector3;
using Lib::Engine::Mathematics::MathExtension;
using Lib::Engine::Mathematics::VectorExtension;

static bool IsCloserThan(Vector2 distance, Vector2 requiredDistance)
{
    return distance.x < requiredDistance.x && distance.y < requiredDistance.y;
}

LootIconLayout::LootIconLayout(const Shared::Configs::GeneralLootConfig& config)
    : _maxRepulseIterations(config.LootIconRepulseIterations),
      _paddingSize(config.LootIconPaddingSize),
      _repulseIconSpeed(config.RepulseLootIconSpeed / static_cast<float>(_maxRepulseIterations)),
      _repulseIconMaxSpeed(config.RepulseLootIconMaxSpeedFactor * _repulseIconSpeed),
      _attractIconSpeed(config.AttractIconSpeed / static_cast<float>(_maxRepulseIterations))
{}

void LootIconLayout::CalculateNewIconShifts(std::span<PlacedLootIcon> icons, float seconds) const
{
    for (int sweep = 0; sweep < _maxRepulseIterations; ++sweep)
        for (auto& icon : icons)
        {
            if (!icon.IsActive || icon.IsFighter)
                continue;
            icon.Shift = Repulse(icon, icons, seconds);
            icon.Shift = Attract(icon, icons, seconds);
        }
}

Vector2 LootIconLayout::Repulse(const PlacedLootIcon& icon, std::span<const PlacedLootIcon> icons, float seconds) const
{
    Vector2 sum{0, 0};
    bool hasFighterLeft = false, hasFighterRight = false;
    for (auto& other : icons)
    {
        const auto way = other.Position() - icon.Position();
        if (&other == &icon || !other.IsActive || !IsCloserThan(glm::abs(way), RequiredDistance(icon, other)))
            continue;
        if (other.IsFighter)
        {
            (way.x < 0 ? hasFighterLeft : hasFighterRight) = true;
            continue;
        }
        const auto push = VectorExtension::NormalizedOrZero(way) * _repulseIconSpeed;
        sum += VectorExtension::IsApproximatelyZero(push) ? MathExtension::RandomOnUnitCircle() : push;
    }
    // to a fighter's side, or he would push it before him as he walks; from between two of them to their feet
    if (hasFighterLeft && hasFighterRight)
        sum = {0, _repulseIconSpeed};
    else if (hasFighterLeft || hasFighterRight)
        sum.x += hasFighterLeft ? -_repulseIconSpeed : _repulseIconSpeed;
    return icon.Shift - MathExtension::ClampLength(sum, 0, _repulseIconMaxSpeed) * seconds;
}

// Each axis is stopped by itself, so that an icon slides along its neighbour.
Vector2 LootIconLayout::Attract(const PlacedLootIcon& icon, std::span<const PlacedLootIcon> icons, float seconds) const
{
    Vector2 move = -MathExtension::ClampLength(icon.Shift, 0, _attractIconSpeed) * seconds;
    for (auto& other : icons)
    {
        if (&other == &icon || !other.IsActive)
            continue;
        const auto required = RequiredDistance(icon, other);
        const auto way = other.Position() - icon.Position();
        const auto before = glm::abs(way), after = glm::abs(way - move);

        if (IsCloserThan({after.x, before.y}, required) && after.x < before.x)
            move.x = 0;
        // also when only both moves together lead into its corner: the push back would make the two tremble
        if (IsCloserThan({std::min(before.x, after.x), after.y}, required) && after.y < before.y)
            move.y = 0;
    }
    return icon.Shift + move;
}

Vector2 LootIconLayout::RequiredDistance(const PlacedLootIcon& a, const PlacedLootIcon& b) const
{
    return (a.Size + b.Size) / 2.0f + _paddingSize;
}

static Vector2 InUnits(Vector2 pixels) { return pixels / Lib::Engine::Canvas::PixelsPerUnit(); }

void UpdatePositionLootIconSystem::OnCreate()
{
    RequireSingleton<CameraProxy>();
    _lootIconViewGroup = MakeQuery().All<LootIconViewProxy, ParentComponent, LootIconViewShiftComponent>();
    _fighters = MakeQuery().All<EquipmentProxy, IdentityProxy>().None<Component::TagHiddenByVisibilitySystem>();
}

void UpdatePositionLootIconSystem::OnUpdate()
{
    auto& camera = *EntityManager().GetSingleton<CameraProxy>().Camera;
    ReadIcons(camera);
    AddFighters(camera);
    _layout.CalculateNewIconShifts(_icons, Time().Delta);
    SetLootIconTransforms();
}

void UpdatePositionLootIconSystem::ReadIcons(const Lib::Engine::Camera& camera)
{
    _icons.clear();
    _lootIconViewGroup.ForEach(
        [&](LootIconViewProxy& view, ParentComponent& parent, LootIconViewShiftComponent& shift) {
            auto& icon = _icons.emplace_back();
            auto* loot = EntityManager().Find<IdentityProxy>(parent.Value);
            if (!loot)
                return Lib::Engine::Logging::DebugLogger::LogError("UpdatePositionLootIconSystem",
                                                                   "LootIconView has no parent or transform");

            icon.IsActive = view.IsActive();
            icon.Size = InUnits(view.GetIconSize());
            icon.Origin = InUnits(camera.WorldToScreenPoint(loot->GetTransform().Position()));
            // a hidden one begins on its loot again
            if (icon.IsActive)
                icon.Shift = shift.Value;
        });
}

void UpdatePositionLootIconSystem::AddFighters(const Lib::Engine::Camera& camera)
{
    constexpr float halfWidth = 0.6f, height = 2;
    _fighters.ForEach([&](IdentityProxy& fighter) {
        const auto feet = fighter.GetTransform().Position();
        const Vector2 lower = InUnits(camera.WorldToScreenPoint(feet - Vector3(halfWidth, 0, 0)));
        const Vector2 upper = InUnits(camera.WorldToScreenPoint(feet + Vector3(halfWidth, height, 0)));
        _icons.push_back(
            {.IsActive = true, .IsFighter = true, .Size = upper - lower, .Origin = (lower + upper) / 2.0f});
    });
}

void UpdatePositionLootIconSystem::SetLootIconTransforms()
{
    auto icon = _icons.begin();
    _lootIconViewGroup.ForEach([&](LootIconViewProxy& view, LootIconViewShiftComponent& shift) {
        shift.Value = icon->Shift;
        view.GetTransform().SetPosition(Vector3((icon++)->Position() * Lib::Engine::Canvas::PixelsPerUnit(), 0));
    });
}

}
