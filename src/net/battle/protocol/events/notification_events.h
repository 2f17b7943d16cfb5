/*
 * Holds the events that derive from INotificationEvent, so a receiver can tell a notice from other
 * events by its base class. None has a constructor of its own: a sender makes an empty event and
 * then sets its fields.
 */
#pragma once

#include "config/forward.h"
#include "config/items/item_diff.h"
#include "net/battle/protocol/events/base_event.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Api::Protocol::Message::Events
{

struct ItemDiffEvent final : INotificationEvent
{
    // A missing list and an empty one are different values, so check that there is a list before
    // reading it.
    std::optional<std::vector<App::Settings::Resource::ItemDiff>> Diff;
    Lib::Engine::Resources::ResourceId<Mechanic::Battle::Impl::Shared::Configs::LootConfig> LootId{};

    static void Describe(Lib::Engine::TypeBuilder<ItemDiffEvent>& type);
};

struct KillEvent final : INotificationEvent
{
    // 0 when nobody did it
    std::uint32_t KillerIdentity = 0;
    // An identity in the same plain number form as the killer's.
    std::uint32_t VictimIdentity = 0;
    // neither this nor a killer: the death zone
    Lib::Engine::Resources::ResourceId<Mechanic::Battle::Impl::Shared::Configs::Actor::ActorConfig> KillerActorId{};
    Lib::Engine::Resources::ResourceId<Mechanic::Battle::Impl::Shared::Configs::AbilityConfig> AbilityId{};

    static void Describe(Lib::Engine::TypeBuilder<KillEvent>& type);
};

struct MonsterSpawnEvent final : INotificationEvent
{
    // key of the monster's name
    std::string MonsterName;
    std::uint32_t MonsterCount = 0;

    static void Describe(Lib::Engine::TypeBuilder<MonsterSpawnEvent>& type);
};

struct TextNotificationEvent final : INotificationEvent
{
    std::string MessageKey;

    static void Describe(Lib::Engine::TypeBuilder<TextNotificationEvent>& type);
};

}
