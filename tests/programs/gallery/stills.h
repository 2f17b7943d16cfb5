#pragma once

#include "engine/audio/audio_samples.h"
#include "engine/render/sprite.h"
#include "engine/render/video_clip.h"
#include "tests/programs/gallery/options.h"

// Pictures of things that no camera sees.

namespace Gallery
{

struct Still
{
    explicit Still(PixelSize size, Color32 paper) : Size(size), Pixels(std::size_t(size.x) * size.y, paper) {}

    Color32& At(int x, int y) { return Pixels[std::size_t(y) * Size.x + x]; }

    PixelSize Size;
    std::vector<Color32> Pixels; // the bottom row first
};

// 2 x 2 times, so that seams show, as large as fits. What is transparent shows a chequerboard; of data, alpha is left
// out.
Still TexturePicture(Texture& texture, PixelSize room);

// pixel for pixel, on the blue of panels
Still SpritePicture(Sprite& sprite);

// its frame of that moment
Still FilmPicture(const VideoClip& film, double seconds);

// its wave and its spectrum over time
Still SoundPicture(const AudioSamples& samples, PixelSize size);

}
