#pragma once

#include "config/items/item_slot.h"
#include "engine/base/color.h"
#include "engine/base/vectors.h"
#include "engine/scene/scene_behaviour.h"
#include "engine/ui/controls/button.h"

#include <cstdint>

namespace Lib::Engine
{
class Image;
class Sprite;
}

namespace Mechanic::Battle::Impl::Client
{

// The canvas of all loot icons, which systems look for.
class LootIconContainerProxy final : public Lib::Engine::SceneBehaviour
{
public:
    Lib::Engine::Ref<Lib::Engine::SceneNode> LootIconBlueprint;

    static void Describe(Lib::Engine::TypeBuilder<LootIconContainerProxy>& type);
};

// Is clicked as soon as a finger touches it. Until that is lifted, a walking fighter has moved the icon away below it.
class LootIconButton final : public Lib::Engine::Button
{
public:
    void OnPointerDown(Lib::Engine::PointerEvent& event) override;

    static void Describe(Lib::Engine::TypeBuilder<LootIconButton>& type);
};

// Stands over loot on the ground; a tap on it picks the loot up. Only `_root` is hidden: the node with the entity stays
// on.
class LootIconViewProxy final : public Lib::Engine::SceneBehaviour
{
public:
    using ItemComparison = Shared::Component::Loot::ItemComparison;

    // It stays hidden until SetActive. The duration is that of the countdown, in seconds.
    void Init(std::uint32_t identity, Lib::Engine::Ref<Lib::Engine::Sprite> sprite, const Lib::Engine::Color& color,
              float cooldownDuration);

    // Hiding ends the countdown too. Only what is better or worse than the player's own gets a mark.
    void SetActive(bool isActive, ItemComparison comparison = ItemComparison::Neutral);

    // The server is about to pick the loot up, or no longer. Starting shows the icon, stopping hides it.
    void StartCoolDown();
    void StopCoolDown();
    bool IsAutoLooting() const { return _isAutoLooting; }

    std::uint32_t GetLootIdentity() const { return _identity; }
    bool IsActive() const;

    // what must not be covered, in pixels
    Lib::Engine::Vector2 GetIconSize() const;

    static void Describe(Lib::Engine::TypeBuilder<LootIconViewProxy>& type);

private:
    void OnCreated() override;
    void OnUpdate() override;
    void OnDisabled() override { StopCoolDown(); }

    void OnButtonPressed() const;

    Lib::Engine::Ref<Lib::Engine::Button> _highPrioritySmallButton;
    Lib::Engine::Ref<Lib::Engine::Button> _lowPriorityBigButton; // for fingers that miss, where no other icon is hit
    Lib::Engine::Ref<Lib::Engine::Image> _icon;
    Lib::Engine::Ref<Lib::Engine::Image> _grade;
    Lib::Engine::Ref<Lib::Engine::SceneNode> _root;
    Lib::Engine::Ref<Lib::Engine::Image> _cooldownImage;
    Lib::Engine::Ref<Lib::Engine::SceneNode> _better;
    Lib::Engine::Ref<Lib::Engine::SceneNode> _worse;

    std::uint32_t _identity = 0;
    float _cooldownDuration = 0;
    float _cooldownTimer = 0; // seconds since its start
    bool _isAutoLooting = false;
};

}
