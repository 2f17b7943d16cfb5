#include "net/battle/protocol/events/notification_events.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::Events
{

void ItemDiffEvent::Describe(Lib::Engine::TypeBuilder<ItemDiffEvent>& type) { type.Define({}); }
void KillEvent::Describe(Lib::Engine::TypeBuilder<KillEvent>& type) { type.Define({}); }
void MonsterSpawnEvent::Describe(Lib::Engine::TypeBuilder<MonsterSpawnEvent>& type) { type.Define({}); }
void TextNotificationEvent::Describe(Lib::Engine::TypeBuilder<TextNotificationEvent>& type) { type.Define({}); }

}
