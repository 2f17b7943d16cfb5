/*
 * Gives each distinct pair of target and kind one place in a common list, and notes for each clip
 * the places of its tracks, in track order.
 */
#include "engine/animation/clip_channels.h"

#include <algorithm>

namespace Lib::Engine
{

void ClipChannels::Add(const AnimationClip* clip)
{
    auto& places = _ofClips.emplace_back();
    if (!clip)
        return;
    for (auto& track : clip->Tracks)
    {
        const Channel channel{track.Target, track.Kind == TrackKind::Turn ? TrackKind::Rotation : track.Kind};
        places.push_back(static_cast<int>(std::ranges::find(_all, channel) - _all.begin()));
        // The search ended at the end, which is the place this push fills.
        if (places.back() == std::ssize(_all))
            _all.push_back(channel);
    }
}

}
