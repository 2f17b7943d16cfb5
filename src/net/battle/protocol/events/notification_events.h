#pragma once

#include "engine/describe/forward.h"
#include "net/battle/protocol/events/base_event.h"

namespace Api::Protocol::Message::Events
{

struct ItemDiffEvent final : INotificationEvent
{
    static void Describe(Lib::Engine::TypeBuilder<ItemDiffEvent>& type);
};

struct KillEvent final : INotificationEvent
{
    static void Describe(Lib::Engine::TypeBuilder<KillEvent>& type);
};

struct MonsterSpawnEvent final : INotificationEvent
{
    static void Describe(Lib::Engine::TypeBuilder<MonsterSpawnEvent>& type);
};

struct TextNotificationEvent final : INotificationEvent
{
    static void Describe(Lib::Engine::TypeBuilder<TextNotificationEvent>& type);
};

}
