#include "net/battle/protocol/events/world_events.h"

#include "engine/describe/type_builder.h"

namespace Api::Protocol::Message::Events
{

void SnapshotAndSchemasEvent::Describe(Lib::Engine::TypeBuilder<SnapshotAndSchemasEvent>& type) { type.Define({}); }
void NewSchemasEvent::Describe(Lib::Engine::TypeBuilder<NewSchemasEvent>& type) { type.Define({}); }
void ImportantEvents::Describe(Lib::Engine::TypeBuilder<ImportantEvents>& type) { type.Define({}); }
void ReliableEvents::Describe(Lib::Engine::TypeBuilder<ReliableEvents>& type) { type.Define({}); }

}
