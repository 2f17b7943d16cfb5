#include "screens/main/matching/match_found_sound.h"

#include "core/bus/reactive_property_extensions.h"
#include "engine/audio/audio_source.h"
#include "engine/describe/type_builder.h"
#include "engine/scene/scene_node.h"
#include "meta/matching/matching_messages.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using Mechanic::Matching::Messages::TransitionMessage;

void MatchFoundSound::OnEnabled()
{
    SubscribeWith<TransitionMessage>(MessagePubSub::Instance(), {this, &MatchFoundSound::Play}, _unsubscriber);
}

void MatchFoundSound::Play(const TransitionMessage&) { Node().FindComponent<AudioSource>()->Play(); }

void MatchFoundSound::Describe(TypeBuilder<MatchFoundSound>& type)
{
    type.Define<SceneBehaviour>({});
    type.Needs<AudioSource>();
}

}
