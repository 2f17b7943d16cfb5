/*
 * Connects the choice of voices, the mix and the sound device. Each audio step makes a plan and
 * hands it to the mix, from which the device's callback fetches samples. Off the screen there is
 * no device, so MixSound hands over the last plan itself and mixes at its caller's pace.
 */
#include "engine/audio/sound.h"

#include "engine/audio/sound_mix.h"
#include "engine/audio/voices.h"
#include "engine/base/engine_log.h"
#include "engine/device/device_error.h"
#include "engine/device/graphics_mode.h"
#include "engine/device/sound_output.h"
#include "engine/loop/application.h"
#include "engine/loop/frame_loop.h"

#include <algorithm>
#include <memory>
#include <optional>

namespace Lib::Engine
{
namespace
{

struct Sound
{
    SoundMix Mix;
    std::span<const PlannedVoice> Plan;

    // last, so that its thread ends first
    std::optional<SoundOutput> Output;
};

std::unique_ptr<Sound> sound;

void OpenOutput()
{
    try
    {
        // The callback refers to the mix, which stays in place because Sound lives on the heap.
        sound->Output.emplace(SampleRate, [&mix = sound->Mix](std::span<float> samples) { mix.Mix(samples); });
    }
    catch (const DeviceError& error)
    {
        EngineLog::Warning("{0} The game runs silent.", error.Message());
    }
}

void RunAudioStep()
{
    // Needed without a device too: planning also removes the voices that have ended.
    sound->Plan = Voices::Plan();
    if (!sound->Output)
        return;
    if (sound->Output->IsThere())
        return sound->Mix.Hand(sound->Plan);

    sound->Output.reset();
    EngineLog::Warning("The sound device went away. The game runs silent.");
}

void CloseOutput()
{
    if (sound)
        sound->Output.reset();
}

}

void StartSound()
{
    sound.reset();
    Voices::Clear();
    SetStepWork(StepKind::Audio, {});
    if (CurrentGraphicsMode() == GraphicsMode::None)
        return;

    sound = std::make_unique<Sound>();
    if (CurrentGraphicsMode() == GraphicsMode::Window)
        OpenOutput();
    SetStepWork(StepKind::Audio, &RunAudioStep);
    Quitting().Add(&CloseOutput);
}

void MixSound(std::span<float> samples)
{
    if (!sound || CurrentGraphicsMode() != GraphicsMode::OffScreen)
        return void(std::ranges::fill(samples, 0.0f));
    sound->Mix.Hand(sound->Plan);
    sound->Mix.Mix(samples);
}

}
