#pragma once

#include "engine/audio/audio_samples.h"

#include <functional>
#include <string>

namespace Lib::Engine
{

class Bake;
class SourceFile;

// ".wav" and ".ogg"
void RegisterAudioImporters();

// For importers: a clip of so many frames, whose samples a bake makes on any thread.
void GiveClip(SourceFile& source, const std::string& address, std::size_t frames,
              std::function<AudioSamples(Bake&)> make);

}
