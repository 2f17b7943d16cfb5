/*
 * Numbers the sound keys of the preloaded audio database and translates between a key, its id and
 * its data. The first Instance() call that finds a database numbers the keys and remembers it, so
 * later lookups work on filled tables until StaticInit() makes the next call start over. The
 * functions of AudioKey only pass on to that instance.
 */
#include "battle/foundation/audio/audio_database.h"

#include "config/resources/resource_provider.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"

#include <utility>

namespace App::Client::Battle::Audio
{

using namespace Lib::Engine;
using Resources::ResourceProvider;

static const AudioDatabase* instance = nullptr;

void AudioDatabase::StaticInit() { instance = nullptr; }

const AudioDatabase& AudioDatabase::Instance()
{
    if (instance)
        return *instance;

    auto& preloaded = ResourceProvider::Instance();
    if (preloaded.IsLoadingFinished())
        for (auto* database : preloaded.Resources<AudioDatabase>())
        {
            database->NumberKeys();
            instance = database;
            return *database;
        }

    // Not stored in instance, so a later call searches again and finds the real database once the
    // preload has ended. Its tables are empty, so it gives -1 for a key.
    static AudioDatabase silent;
    silent._audioIsOn = false;
    return silent;
}

void AudioDatabase::NumberKeys()
{
    _combinedAudioDatas.clear();
    _audioKeyToId.clear();
    _emptyAudioKey.SetName("EmptyAudioKey");

    for (auto& category : _audioCategories)
        for (auto& [key, data] : category.AudioDatas)
        {
            if (!key || !data)
                continue;
            // The id is the number of entries so far: three keys get 0, 1 and 2. A skipped pair or
            // a duplicate adds no entry, so it leaves no gap in the ids, and the first data of a
            // key wins.
            if (!_audioKeyToId.try_emplace(key, std::int32_t(_combinedAudioDatas.size())).second)
            {
                Logging::DebugLogger::LogError("The key " + key->Name() +
                                               " is already in combined dictionary. You can't add the same key to "
                                               "several categories.");
                continue;
            }
            data->SetName(key->Name());
            _combinedAudioDatas.push_back({key, data.get()});
        }
}

const AudioData& AudioDatabase::GetAudioData(const AudioKey& key) const
{
    const auto id = GetAudioKeyId(key);
    return id < 0 ? _emptyAudioData : *_combinedAudioDatas[id].Data;
}

std::int32_t AudioDatabase::GetAudioKeyId(const AudioKey& key) const
{
    auto found = _audioKeyToId.find(&key);
    return found == _audioKeyToId.end() ? -1 : found->second;
}

const AudioKey& AudioDatabase::GetAudioKeyById(std::int32_t id) const
{
    // std::cmp_less compares by value, so -1 counts as less than the size and needs the second
    // check.
    return std::cmp_less(id, _combinedAudioDatas.size()) && id >= 0 ? *_combinedAudioDatas[id].Key : _emptyAudioKey;
}

void AudioCategory::Describe(TypeBuilder<AudioCategory>& type)
{
    type.Define({FIELD(Name, .Json = "_name"), FIELD(AudioDatas)});
}

void AudioDatabase::Describe(TypeBuilder<AudioDatabase>& type)
{
    type.Define<Asset>({
        FIELD(_audioCategories),
        FIELD(_audioIsOn),
        FIELD(_defaultMixerGroup),
    });
}

std::int32_t AudioKey::GetId() const { return AudioDatabase::Instance().GetAudioKeyId(*this); }
const AudioKey& AudioKey::FromId(std::int32_t id) { return AudioDatabase::Instance().GetAudioKeyById(id); }
const AudioData& AudioKey::GetAudioData() const { return AudioDatabase::Instance().GetAudioData(*this); }

void AudioKey::Describe(TypeBuilder<AudioKey>& type) { type.Define<Asset>({}); }

}
