#pragma once

#include <cstdint>
#include <functional>
#include <span>

namespace Lib::Engine
{

// The loudspeakers. For as long as it lives, a thread of their own asks for stereo samples, left first.
class SoundOutput
{
public:
    using Fill = std::function<void(std::span<float> samples)>;

    // Throws a DeviceError when there are none.
    SoundOutput(int framesPerSecond, Fill fill);
    ~SoundOutput();

    SoundOutput(const SoundOutput&) = delete;
    SoundOutput& operator=(const SoundOutput&) = delete;

    // False once they were unplugged.
    bool IsThere() const;

private:
    Fill _fill;
    std::uint32_t _device = 0;
};

}
