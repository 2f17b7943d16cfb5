/*
 * Adds the audio types to a type table, groups before the mixer and the source that refer to them.
 */
#include "engine/audio/register_types.h"

#include "engine/audio/audio_listener.h"
#include "engine/audio/audio_source.h"
#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

void RegisterAudioTypes(TypeTable& types)
{
    types.Add<AudioClip>();
    types.Add<AudioMixerGroup>();
    types.Add<AudioMixer>();
    types.Add<AudioListener>();
    types.Add<AudioSource>();
}

}
