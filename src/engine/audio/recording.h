#pragma once

#include "engine/audio/audio_samples.h"

#include <string_view>
#include <vector>

// Sound files as artists make them. Only the content step reads them.

namespace Lib::Engine
{

struct RecordingFormat
{
    int Channels = 0;
    int Rate = 0;
    std::size_t Frames = 0;

    // One or two channels, 8,000 to 192,000 Hz, up to ten minutes; all else is a FormatError.
    void Check() const;

    // how many it has as a clip
    std::size_t FramesAtSampleRate() const;
};

// Both answer the checked format, and decode the frames into `values` if that is given. A damaged file is a
// FormatError.
RecordingFormat ReadWav(std::string_view bytes, std::vector<float>* values = nullptr);
RecordingFormat ReadOgg(std::string_view bytes, std::vector<float>* values = nullptr);

AudioSamples ToClipSamples(const RecordingFormat& format, const std::vector<float>& values);

}
