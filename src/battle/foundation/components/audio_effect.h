#pragma once

#include "battle/foundation/audio/audio_key.h"
#include "battle/foundation/battle_types.h"

#include <cstdint>

namespace App::Client::Battle::Audio
{

// A sound that clients play at the entity's place.
struct AudioEffect
{
    // in the audio database
    std::int32_t AudioKeyId;

    AudioEffect() = default;
    explicit AudioEffect(std::int32_t id) : AudioKeyId(id) {}
    explicit AudioEffect(const AudioKey& key) : AudioKeyId(key.GetId()) {}

    const Audio::AudioKey& AudioKey() const { return Audio::AudioKey::FromId(AudioKeyId); }

    void Serialize(Lib::Engine::Streams::INetworkStream& stream) { stream.Process(AudioKeyId); }
};

}
