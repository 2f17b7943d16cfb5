#include "screens/main/matching/match_found_sound.h"

#include "battle/foundation/audio/audio_data.h"
#include "battle/foundation/audio/audio_key.h"
#include "core/bus/reactive_property_extensions.h"
#include "engine/describe/type_builder.h"
#include "meta/matching/matching_messages.h"
#include "screens/meta_access.h"

namespace App::Client::Meta::Views
{

using namespace Lib::Basis;
using Mechanic::Matching::Messages::TransitionMessage;

void MatchFoundSound::OnEnabled() { HearMessage<TransitionMessage>({this, &MatchFoundSound::Play}, _unsubscriber); }

void MatchFoundSound::Play(const TransitionMessage&) { _audioKey->GetAudioData().Play(); }

void MatchFoundSound::Describe(TypeBuilder<MatchFoundSound>& type)
{
    type.Define<SceneBehaviour>({FIELD(_audioKey, .IsMain = true, .Required = true)});
}

}
