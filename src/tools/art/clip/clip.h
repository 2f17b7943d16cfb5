#pragma once

#include "engine/animation/animation_clip.h"
#include "engine/assets/importer.h"

namespace Lib::Art
{

// What clip texts and glTF files are both read into.
struct Clip
{
    struct Event
    {
        float Time;
        std::string Operation;
        std::string Argument; // an address, a whole number, or empty
    };

    std::string Name;
    float Length = 0;
    bool Loops = false;
    std::vector<Engine::ClipTrack> Tracks{};
    std::vector<Event> Events{};
};

// at the source's address, a slash and the clip's name
void GiveClip(Engine::SourceFile& source, const Clip& clip);

}
