#pragma once

#include "engine/scene/component.h"

namespace Lib::Engine
{

// The player's ears.
class AudioListener final : public Component
{
public:
    // The one that was enabled last. Without one, no sound has a place.
    static AudioListener* Current();

    static void Describe(TypeBuilder<AudioListener>& type);

private:
    void OnSwitched(bool isOn) override;
};

}
