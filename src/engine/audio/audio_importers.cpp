#include "engine/audio/audio_importers.h"

#include "engine/assets/importer.h"
#include "engine/assets/payload_files.h"
#include "engine/audio/recording.h"

#include <recording_makers.h>

namespace Lib::Engine
{

void GiveClip(SourceFile& source, const std::string& address, std::size_t frames,
              std::function<AudioSamples(Bake&)> make)
{
    const auto path = PayloadPath(address);
    source.Give(address, ContentKind::Asset,
                JsonValue::Object{{"$type", "AudioClip"}, {"Payload", path}, {"Frames", frames}});
    source.AddBake({[path, make = std::move(make)](Bake& bake) { bake.WritePayload(path, make(bake).ToBytes()); }});
}

template <auto Read>
static void DescribeRecording(SourceFile& source)
{
    const auto frames = Read(source.Bytes(), nullptr).FramesAtSampleRate();
    GiveClip(source, source.Address(), frames, [bytes = source.Bytes()](Bake&) {
        std::vector<float> values;
        const auto format = Read(bytes, &values);
        return ToClipSamples(format, values);
    });
}

void RegisterAudioImporters()
{
    Importers::Add({".wav", recordingMakers, &DescribeRecording<&ReadWav>});
    Importers::Add({".ogg", recordingMakers, &DescribeRecording<&ReadOgg>});
}

}
