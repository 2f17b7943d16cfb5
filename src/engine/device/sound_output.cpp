#include "engine/device/sound_output.h"

#include "engine/device/device_error.h"
#include "engine/device/sdl.h"
#include "engine/device/shared_library.h"

#include <string>
#include <utility>

namespace Lib::Engine
{

// 12 ms: soon after the tap, and still safe while the software renderer takes all cores
constexpr int FramesPerCall = 512;

static void IgnoreComplaint(const char*, int, const char*, int, const char*, ...) {}

// On a machine without a sound card ALSA prints a page of complaints.
static void SilenceAlsa()
{
    try
    {
        int (*setHandler)(decltype(&IgnoreComplaint)) = nullptr;
        SharedLibrary("libasound.so.2", "libasound2").Find("snd_lib_error_set_handler", setHandler);
        setHandler(&IgnoreComplaint);
    }
    catch (const DeviceError&)
    {
        // SDL has other drivers
    }
}

SoundOutput::SoundOutput(int framesPerSecond, Fill fill) : _fill(std::move(fill))
{
    SDL_AudioSpec wanted{};
    wanted.freq = framesPerSecond;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = FramesPerCall;
    wanted.userdata = this;
    wanted.callback = [](void* output, Uint8* bytes, int count) {
        static_cast<SoundOutput*>(output)->_fill({reinterpret_cast<float*>(bytes), count / sizeof(float)});
    };

    SilenceAlsa();
    if (Sdl().InitSubSystem(SDL_INIT_AUDIO) == 0)
        _device = Sdl().OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (_device == 0)
        throw DeviceError("There is no sound device (" + std::string(Sdl().GetError()) + ").");
    Sdl().PauseAudioDevice(_device, 0);
}

SoundOutput::~SoundOutput()
{
    Sdl().CloseAudioDevice(_device);
    Sdl().QuitSubSystem(SDL_INIT_AUDIO);
}

bool SoundOutput::IsThere() const { return Sdl().GetAudioDeviceStatus(_device) != SDL_AUDIO_STOPPED; }

}
