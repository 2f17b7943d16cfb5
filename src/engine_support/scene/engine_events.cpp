/*
 * Describes both event classes as an AuthoredEvent without fields of their own; what they add is
 * an Invoke for one argument type.
 */
#include "engine_support/scene/engine_events.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine::Events
{

void EngineEventSprite::Describe(TypeBuilder<EngineEventSprite>& type) { type.Define<AuthoredEvent>({}); }
void EngineEventVideoClip::Describe(TypeBuilder<EngineEventVideoClip>& type) { type.Define<AuthoredEvent>({}); }

}
