#include "engine/audio/audio_listener.h"

#include "engine/describe/type_builder.h"

#include <vector>

namespace Lib::Engine
{

// Never ends: nodes may outlive everything else.
static auto& enabled = *new std::vector<Ref<AudioListener>>;

AudioListener* AudioListener::Current() { return enabled.empty() ? nullptr : enabled.back().Get(); }

void AudioListener::OnSwitched(bool isOn)
{
    std::erase(enabled, this);
    if (isOn)
        enabled.push_back(this);
}

void AudioListener::Describe(TypeBuilder<AudioListener>& type) { type.Define<Component>({}); }

}
