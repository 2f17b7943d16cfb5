// The one user of libvorbis, which the game doesn't link.

#include "engine/audio/recording.h"
#include "engine/base/error.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <memory>

namespace Lib::Engine
{
namespace
{

// A file in memory, for the callbacks through which libvorbis reads, seeks and tells as with a C
// file.
struct Cursor
{
    std::string_view Bytes;
    std::size_t Place = 0;

    static std::size_t Read(void* to, std::size_t size, std::size_t count, void* self)
    {
        auto& cursor = *static_cast<Cursor*>(self);
        // At the end this copies 0 bytes, which the library takes for the end of the file. Beyond
        // it copy would throw, but Seek keeps Place within the bytes.
        const auto copied = cursor.Bytes.copy(static_cast<char*>(to), size * count, cursor.Place);
        cursor.Place += copied;
        return copied / size;
    }

    static int Seek(void* self, ogg_int64_t offset, int origin)
    {
        auto& cursor = *static_cast<Cursor*>(self);
        offset += ogg_int64_t(origin == SEEK_END ? cursor.Bytes.size() : origin == SEEK_CUR ? cursor.Place : 0);
        if (offset < 0 || offset > std::ssize(cursor.Bytes))
            return -1;
        cursor.Place = std::size_t(offset);
        return 0;
    }

    static long Tell(void* self) { return long(static_cast<Cursor*>(self)->Place); }
};

// The library hands out one array per channel, up to 4096 frames at a time; here they are
// interleaved. `values` must come in empty, as the loop counts what it already holds.
void Decode(OggVorbis_File& file, const RecordingFormat& format, std::vector<float>& values)
{
    const auto count = format.Frames * format.Channels;
    while (values.size() < count)
    {
        float** channels = nullptr;
        const long frames = ov_read_float(&file, &channels, 4096, nullptr);
        // Zero is an end before the promised count, and a negative number is an error.
        if (frames <= 0)
            throw FormatError("The Ogg file is damaged.");
        for (long frame = 0; frame < frames; ++frame)
            for (int channel = 0; channel < format.Channels; ++channel)
                values.push_back(channels[channel][frame]);
    }
    // The last block may reach beyond the count.
    values.resize(count);
}

}

RecordingFormat ReadOgg(std::string_view bytes, std::vector<float>* values)
{
    Cursor cursor{bytes};
    OggVorbis_File file;
    if (ov_open_callbacks(&cursor, &file, nullptr, 0, {&Cursor::Read, &Cursor::Seek, nullptr, &Cursor::Tell}) != 0)
        throw FormatError("This is no Ogg file with Vorbis in it.");
    // Only an opened file needs clearing, so this follows the check. From here on a throw clears
    // it too.
    const std::unique_ptr<OggVorbis_File, int (*)(OggVorbis_File*)> opened(&file, &ov_clear);

    // each might have channels of its own
    if (ov_streams(&file) != 1)
        throw FormatError("The Ogg file is a chain of several sounds.");

    auto& info = *ov_info(&file, 0);
    const RecordingFormat format{info.channels, int(info.rate), std::size_t(ov_pcm_total(&file, 0))};
    // Before decoding, since it bounds the memory that Decode fills. A negative total has become a
    // huge count, which is refused here.
    format.Check();
    if (values)
        Decode(file, format, *values);
    return format;
}

}
