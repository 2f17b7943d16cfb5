#include "engine/audio/audio_clip.h"

#include "engine/base/error.h"
#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

const std::shared_ptr<const AudioSamples>& AudioClip::Samples()
{
    AskForPayload();
    return _samples;
}

void AudioClip::SetSamples(AudioSamples samples)
{
    if (samples.Channels != 1 && samples.Channels != 2)
        throw ArgumentError("A clip has one channel or two.", "samples");
    _frames = int(samples.Frames());
    _samples = std::make_shared<const AudioSamples>(std::move(samples));
}

BakedAsset::Decoder AudioClip::PayloadDecoder() const
{
    return [frames = _frames](std::string bytes) -> std::any {
        auto samples = AudioSamples::FromBytes(bytes);
        if (std::cmp_not_equal(samples.Frames(), frames))
            throw FormatError("The samples have another length than their clip.");
        return samples;
    };
}

void AudioClip::TakePayload(std::any decoded) { SetSamples(std::any_cast<AudioSamples>(std::move(decoded))); }

void AudioClip::Describe(TypeBuilder<AudioClip>& type) { type.Define<BakedAsset>({FIELD(_frames, .Json = "Frames")}); }

}
