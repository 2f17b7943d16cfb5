#pragma once

#include "engine/assets/ref.h"
#include "engine/audio/mix_plan.h"

#include <vector>

// All sounds that are playing, as the main thread knows them, and the choice of those that are heard.
//
// - The 32 loudest are heard. The others keep their time, and join where they are when there is room.
// - Of the starts of one clip within 30 ms the two loudest are heard: more would only be one sound, far too loud.

namespace Lib::Engine
{

class AudioClip;
class AudioSource;

namespace Voices
{

// Answers the voice's id. A process without graphics keeps no voices.
std::uint64_t Start(AudioSource& source);
void Stop(std::uint64_t id);

// Once a frame. The list holds until the next call.
const std::vector<PlannedVoice>& Plan();

// For tools: the last plan, and what a voice of it plays.
const std::vector<PlannedVoice>& LastPlan();
Ref<AudioClip> ClipOf(std::uint64_t id);

void Clear();

}

}
