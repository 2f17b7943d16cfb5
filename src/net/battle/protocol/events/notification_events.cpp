/*
 * Sets the wire keys of the notices. Here they follow the order of the fields, from 0 up. Both
 * peers must agree on them, so an added field takes the next free key and the old ones keep
 * theirs.
 */
#include "net/battle/protocol/events/notification_events.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::Events
{

void ItemDiffEvent::Describe(Lib::Engine::TypeBuilder<ItemDiffEvent>& type)
{
    type.Define({FIELD(Diff, .Key = 0), FIELD(LootId, .Key = 1)});
}

void KillEvent::Describe(Lib::Engine::TypeBuilder<KillEvent>& type)
{
    type.Define({FIELD(KillerIdentity, .Key = 0), FIELD(VictimIdentity, .Key = 1), FIELD(KillerActorId, .Key = 2),
                 FIELD(AbilityId, .Key = 3)});
}

void MonsterSpawnEvent::Describe(Lib::Engine::TypeBuilder<MonsterSpawnEvent>& type)
{
    type.Define({FIELD(MonsterName, .Key = 0), FIELD(MonsterCount, .Key = 1)});
}

void TextNotificationEvent::Describe(Lib::Engine::TypeBuilder<TextNotificationEvent>& type)
{
    type.Define({FIELD(MessageKey, .Key = 0)});
}

}
