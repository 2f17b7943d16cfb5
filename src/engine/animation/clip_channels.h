#pragma once

#include "engine/animation/animation_clip.h"

#include <span>

namespace Lib::Engine
{

// All that some clips drive, each thing once. So names are compared when a controller is first used, and never again.
class ClipChannels
{
public:
    struct Channel
    {
        std::string Target;
        TrackKind Kind; // turns count as rotations

        bool operator==(const Channel&) const = default;
    };

    // Clips are numbered as they are added; none takes a number too.
    void Add(const AnimationClip* clip);

    std::span<const Channel> All() const { return _all; }

    // for each of its tracks, a place in All()
    std::span<const int> OfClip(int number) const { return _ofClips[number]; }

private:
    std::vector<Channel> _all;
    std::vector<std::vector<int>> _ofClips;
};

}
