/*
 * Sends floats through a byte stream as scaled integers and turns them back. The cast type and the
 * precision are not written along, so both sides must pass the same ones in the same order. The
 * output side can also hand over its bytes, shorten itself or change a byte already written.
 */
#include "engine/net/network_stream.h"

#include "engine/base/error.h"
#include "engine/base/numbers.h"

#include <fmt/format.h>

namespace Lib::Engine::Streams
{

void NativeBitOutputStream::Process(float& value, CastType castType, std::int32_t precision)
{
    // With a precision of 100, 1.5 travels as 150 and is divided back to 1.5.
    const auto scaled = TruncTo<std::int32_t>(value * static_cast<float>(precision));
    switch (castType)
    {
    case CastType::Byte:
        // The cast keeps only the low bits, so the scaled value must lie within 0 to 255 here: 300
        // would arrive as 44. The short form likewise needs -32768 to 32767.
        return _data.Write(static_cast<std::uint8_t>(scaled));
    case CastType::Short:
        return _data.Write(static_cast<std::int16_t>(scaled));
    case CastType::Int:
        return _data.Write(scaled);
    }
}

std::vector<std::uint8_t> NativeBitOutputStream::ToArrayAndFlush()
{
    const auto written = _data.GetNativeSlice(0, _data.Length());
    // The bytes are copied before Clear, since the slice refers to the stream's own storage.
    std::vector<std::uint8_t> bytes(written.begin(), written.end());
    _data.Clear();
    return bytes;
}

void NativeBitOutputStream::RevertStreamPosition(std::uint32_t position)
{
    const auto wanted = static_cast<std::int32_t>(position);
    if (wanted > _data.Length() && wanted < _data.Capacity())
        throw OutOfRangeError(fmt::format("Cannot go back to {}: only {} bytes are written.", wanted, _data.Length()),
                              "position");
    _data.SetLength(wanted);
}

void NativeBitOutputStream::AmendByte(std::int32_t position, std::uint8_t data)
{
    // The last valid position is the length minus one; amending never makes the stream longer.
    if (position < 0 || position >= _data.Length())
        throw OutOfRangeError(fmt::format("Cannot amend byte {}: only {} are written.", position, _data.Length()),
                              "position");
    _data.GetNativeSlice(position, 1)[0] = data;
}

void NativeBitInputStream::Process(float& value, CastType castType, std::int32_t precision)
{
    // The precision must not be 0, as it divides the number read.
    const auto scale = static_cast<float>(precision);
    switch (castType)
    {
    case CastType::Byte:
        value = static_cast<float>(_data.ReadByte(_context)) / scale;
        return;
    case CastType::Short:
        value = static_cast<float>(_data.ReadShort(_context)) / scale;
        return;
    case CastType::Int:
        value = static_cast<float>(_data.ReadInt(_context)) / scale;
        return;
    }
}

std::vector<std::uint8_t> NativeBitInputStream::ToArrayAndFlush()
{
    throw NotSupportedError("Can't flush INPUT stream");
}

}
