#pragma once

#include <string>
#include <vector>

// What a .sound file says, as docs/art.md explains it. Times are seconds, pitches Hz.

namespace Lib::Engine
{
class SourceFile;
}

namespace Lib::Art
{

struct Pitch
{
    double Value;
    bool IsOfNote = false; // in a voice: so many times the note that it plays
};

// passes its pitches in equal times
using Glide = std::vector<Pitch>;

enum class SoundSource
{
    Sine,
    Triangle,
    Saw,
    Pluck,
    Bell,
    Thump,
    Noise
};

struct SoundFilter
{
    enum class Pass
    {
        Low,
        Band,
        High
    };

    Pass Kind;
    Glide Pitches;
    double Sharpness = 0.707;
};

struct Wobble
{
    double Rate = 0;
    double Depth = 0;
};

struct SoundLayer
{
    SoundSource Source = SoundSource::Sine;
    Glide Pitches;
    Wobble Vibrato; // in semitones
    Wobble Tremolo; // as a share of the level

    double Start = 0;
    double Attack = 0.003;
    double Hold = 0;
    double Decay = 0.2;    // to a thousandth
    bool IsSteady = false; // fills a whole loop instead
    double Gain = 1;

    std::vector<SoundFilter> Filters;
    double Drive = 0;

    int Repeats = 1;
    double Interval = 0;
    double Fade = 1;    // each repeat against the one before
    double Scatter = 0; // how much their times, pitches and gains vary
};

struct SoundText
{
    double Length = 0;
    double Loudness = 0; // decibels below the full level
    bool IsLoop = false;
    int Variants = 1;
    double ReverbShare = 0;
    double ReverbTime = 0;

    // with the notes written out
    std::vector<SoundLayer> Layers;
};

// Reports each faulty line to the source.
SoundText ReadSoundText(Engine::SourceFile& source);

}
