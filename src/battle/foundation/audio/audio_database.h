#pragma once

#include "battle/foundation/audio/audio_data.h"
#include "battle/foundation/audio/audio_key.h"
#include "engine/base/ordered_map.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

namespace App::Client::Battle::Audio
{

struct AudioCategory
{
    std::string Name;
    Lib::Engine::Map<AudioKey*, std::unique_ptr<AudioData>> AudioDatas;

    static void Describe(Lib::Engine::TypeBuilder<AudioCategory>& type);
};

// All sounds of the game.
//
// A key's id is its place in the sequence of all categories. So a battle server and its clients, which have the same
// content, give a key the same id.
class AudioDatabase : public Lib::Engine::Asset
{
public:
    // The first one among the preloaded assets. Without any, and before the end of the preload, an empty one whose
    // sound is off.
    static const AudioDatabase& Instance();

    // forgets the instance
    static void StaticInit();

    bool AudioIsOn() const { return _audioIsOn; }

    // of sources that have no group of their own
    Lib::Engine::Ref<Lib::Engine::AudioMixerGroup> DefaultMixerGroup() const { return _defaultMixerGroup; }

    // of an unknown key: data without a clip
    const AudioData& GetAudioData(const AudioKey& key) const;
    std::int32_t GetAudioKeyId(const AudioKey& key) const;
    const AudioKey& GetAudioKeyById(std::int32_t id) const;

    const std::vector<AudioCategory>& Categories() const { return _audioCategories; }

    static void Describe(Lib::Engine::TypeBuilder<AudioDatabase>& type);

private:
    struct Entry
    {
        const AudioKey* Key;
        const AudioData* Data;
    };

    void NumberKeys();

    std::vector<AudioCategory> _audioCategories;
    bool _audioIsOn = true;
    Lib::Engine::AudioMixerGroup* _defaultMixerGroup = nullptr;

    std::vector<Entry> _combinedAudioDatas; // by id
    std::unordered_map<const AudioKey*, std::int32_t> _audioKeyToId;
    AudioData _emptyAudioData;
    AudioKey _emptyAudioKey;
};

}
