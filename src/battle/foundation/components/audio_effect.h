#pragma once

#include "battle/foundation/battle_types.h"

#include <cstdint>

namespace App::Client::Battle::Audio
{

// A sound that clients play at the entity's place.
struct AudioEffect
{
    // in the audio database
    std::int32_t AudioKeyId;

    void Serialize(Lib::Engine::Streams::INetworkStream& stream) { stream.Process(AudioKeyId); }
};

}
