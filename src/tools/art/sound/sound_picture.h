#pragma once

#include "engine/audio/audio_samples.h"
#include "engine/render/png_file.h"

namespace Lib::Art
{

// A sound from its beginning on the left to its end. The upper third is its wave, between lines at -3 dB, above a tick
// for each tenth of a second and a longer one for each second. Below is its spectrum from 40 Hz to 16 kHz, with lines
// at 100 Hz, 1 kHz and 6 kHz: black at -80 dB, white at -15.
Engine::PngPicture DrawSound(const Engine::AudioSamples& sound, int width, int height);

}
