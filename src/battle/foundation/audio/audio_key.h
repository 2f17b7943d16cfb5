#pragma once

#include "engine/assets/asset.h"

#include <cstdint>

namespace App::Client::Battle::Audio
{

class AudioData;

// Names one sound. What it sounds like stands in the audio database.
class AudioKey : public Lib::Engine::Asset
{
public:
    // as it travels in snapshots; -1 for a key that the database lacks
    std::int32_t GetId() const;

    // An unknown id gives the key "EmptyAudioKey".
    static const AudioKey& FromId(std::int32_t id);

    const AudioData& GetAudioData() const;

    static void Describe(Lib::Engine::TypeBuilder<AudioKey>& type);
};

}
