/*
 * Looks through the sounds of the audio databases in the content. CheckSounds only reports what is
 * wrong, while MakePlacedSoundsMono rewrites payloads in the build; both get their entries from
 * ForEachSound, which passes over those without a key and may hand on null data.
 */
#include "battle/foundation/audio/audio_checks.h"

#include "battle/foundation/audio/audio_database.h"
#include "engine/assets/content_checks.h"
#include "engine/assets/payload_files.h"

#include <set>

namespace App::Client::Battle::Audio
{

using namespace Lib::Engine;

namespace
{

void ForEachSound(ContentInspection& content,
                  const std::function<void(AudioDatabase& database, AudioKey& key, AudioData* data)>& visit)
{
    content.ForEach<AudioDatabase>([&](AudioDatabase& database) {
        for (auto& category : database.Categories())
            for (auto& [key, data] : category.AudioDatas)
                if (key)
                    visit(database, *key, data.get());
    });
}

void CheckSounds(ContentInspection& content)
{
    std::set<const AudioKey*> known;
    ForEachSound(content, [&](AudioDatabase& database, AudioKey& key, AudioData* data) {
        // insert tells whether the key is new, so a key listed three times is reported twice.
        if (!known.insert(&key).second)
            content.Report(database, "_audioCategories", "the key " + key.Name() + " once", "it twice");
        if (!data || data->Clips().empty())
            content.Report(database, "_audioCategories", "a clip for " + key.Name(), "none");
    });
    // Has to follow the walk above, as known is complete only then.
    content.ForEach<AudioKey>([&](AudioKey& key) {
        if (!known.contains(&key))
            content.Report(key, {}, "its data in the audio database", "none");
    });
}

AudioSamples ToMono(const AudioSamples& stereo)
{
    AudioSamples mono{1, {}};
    // Takes left and right in pairs, so it needs an even number of values: 100, 300, -50, 50
    // become 200, 0. The sum is halved before it is narrowed, so 30000 and 32000 give 31000.
    for (std::size_t i = 0; i < stereo.Values.size(); i += 2)
        mono.Values.push_back(std::int16_t((stereo.Values[i] + stereo.Values[i + 1]) / 2));
    return mono;
}

// The payload stays so until its source is baked anew.
void MakePlacedSoundsMono(ContentInspection& content, IContentFolder& build)
{
    ForEachSound(content, [&](AudioDatabase&, AudioKey&, AudioData* data) {
        if (!data || !data->Is3d())
            return;
        // Sounds can share a clip. Once it is mono, the test for two channels passes it by.
        for (auto* clip : data->Clips())
            if (auto samples = AudioSamples::FromBytes(UnpackPayload(build.Read(clip->Payload))); samples.Channels == 2)
                build.Write(clip->Payload, PackPayload(ToMono(samples).ToBytes()));
    });
}

}

void AddAudioChecks()
{
    ContentChecks::AddBake("mono sounds", &MakePlacedSoundsMono);
    ContentChecks::Add("sounds", &CheckSounds);
}

}
