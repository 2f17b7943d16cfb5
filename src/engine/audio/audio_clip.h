#pragma once

#include "engine/assets/baked_asset.h"
#include "engine/audio/audio_samples.h"

#include <memory>

namespace Lib::Engine
{

class AudioClip : public BakedAsset
{
public:
    // Seconds. Known without the payload: the server times sounds by it.
    float Length() const { return float(_frames) / SampleRate; }

    // None while the payload isn't there, which is then asked for.
    const std::shared_ptr<const AudioSamples>& Samples();

    // for a clip that code makes
    void SetSamples(AudioSamples samples);

    static void Describe(TypeBuilder<AudioClip>& type);

private:
    Decoder PayloadDecoder() const override;
    void TakePayload(std::any decoded) override;
    void DropPayload() override { _samples.reset(); }

    int _frames = 0;
    std::shared_ptr<const AudioSamples> _samples;
};

}
