/*
 * Decodes WAV bytes into interleaved floats. ReadWav looks up the format chunk and the data chunk
 * among whatever others there are, and checks the format before it decodes a sample. Numbers are
 * read through NumberAt, which throws rather than read past the end, so a chunk that is too short
 * is a FormatError.
 */
#include "engine/audio/recording.h"
#include "engine/base/error.h"

#include <bit>
#include <cmath>

namespace Lib::Engine
{
namespace
{

constexpr std::uint32_t Integers = 1, Floats = 3, Extended = 0xFFFE;

// The lowest byte comes first: 0x44, 0xAC is 44,100.
std::uint32_t NumberAt(std::string_view bytes, std::size_t place, std::size_t size)
{
    if (place + size > bytes.size())
        throw FormatError("The WAV file is cut off.");
    std::uint32_t number = 0;
    for (std::size_t i = 0; i < size; ++i)
        number |= std::uint32_t(std::uint8_t(bytes[place + i])) << 8 * i;
    return number;
}

std::string_view FindChunk(std::string_view bytes, std::string_view name)
{
    for (std::size_t place = 12; place + 8 <= bytes.size();)
    {
        const std::size_t size = NumberAt(bytes, place + 4, 4);
        // Subtracted, not added, so that a huge size can't overflow; the loop's condition keeps
        // the difference from going below zero.
        if (size > bytes.size() - place - 8)
            throw FormatError("The WAV file is cut off.");
        if (bytes.substr(place, 4) == name)
            return bytes.substr(place + 8, size);
        // Chunks begin at even places: one of 5 bytes takes 8 + 5 + 1.
        place += 8 + size + size % 2;
    }
    throw FormatError("The WAV file has no chunk \"" + std::string(name) + "\".");
}

float ToValue(std::uint32_t sample, std::uint32_t coding, std::uint32_t bits)
{
    if (coding == Floats)
        return std::isfinite(std::bit_cast<float>(sample)) ? std::bit_cast<float>(sample) : 0;

    // only the smallest size has no sign
    const auto withSign = bits == 8 ? sample ^ 0x80 : sample;
    // Shifting puts the sign into the top bit, so one division serves all sizes: 0x8000 in 16 bits
    // gives -1.
    return float(std::int32_t(withSign << (32 - bits))) / 0x1p31f;
}

}

RecordingFormat ReadWav(std::string_view bytes, std::vector<float>* values)
{
    if (bytes.size() < 12 || !bytes.starts_with("RIFF") || bytes.substr(8, 4) != "WAVE")
        throw FormatError("This is no WAV file.");

    const auto head = FindChunk(bytes, "fmt ");
    // An extended head keeps the actual coding further back.
    const auto coding = NumberAt(head, NumberAt(head, 0, 2) == Extended ? 24 : 0, 2);
    const auto bits = NumberAt(head, 14, 2);
    const bool isKnown = coding == Floats ? bits == 32 : coding == Integers && bits % 8 == 0 && bits >= 8 && bits <= 32;
    if (!isKnown)
        throw FormatError("A WAV file holds whole numbers of 8 to 32 bits, or floats of 32.");

    const auto data = FindChunk(bytes, "data");
    const std::size_t size = bits / 8;
    RecordingFormat format{int(NumberAt(head, 2, 2)), int(NumberAt(head, 4, 4))};
    // No channels gives no frames, which Check refuses. A partial frame at the end is dropped.
    format.Frames = format.Channels > 0 ? data.size() / size / format.Channels : 0;
    format.Check();

    for (std::size_t i = 0; values && i < format.Frames * format.Channels; ++i)
        values->push_back(ToValue(NumberAt(data, i * size, size), coding, bits));
    return format;
}

}
