/*
 * Packs the frames of a film into one string, each behind its 32-bit length, and takes them apart
 * again when the payload is decoded. The decoder's result travels as a std::any to TakePayload,
 * which must name exactly the type the decoder returned.
 */
#include "engine/render/video_clip.h"

#include "engine/base/error.h"
#include "engine/describe/type_builder.h"

#include <cstring>

namespace Lib::Engine
{

// Each frame follows its length.
std::string VideoClip::Encode(std::span<const std::string> frames)
{
    std::string bytes;
    for (auto& frame : frames)
    {
        const auto length = static_cast<std::uint32_t>(frame.size());
        bytes.append(reinterpret_cast<const char*>(&length), sizeof length).append(frame);
    }
    return bytes;
}

static VideoClip::FrameList Decode(std::string_view bytes)
{
    VideoClip::FrameList frames;
    // The step uses the length that the body has just read. Frames of 5 and 3 bytes take 9 and
    // then 7 bytes off the 16.
    for (std::uint32_t length = 0; !bytes.empty(); bytes.remove_prefix(sizeof length + length))
    {
        // When fewer than four bytes are left, only those are copied. The sum below is then still
        // at least four, more than what is left, so it throws.
        std::memcpy(&length, bytes.data(), std::min(sizeof length, bytes.size()));
        if (sizeof length + length > bytes.size())
            throw FormatError("It ends inside a frame.");
        frames.emplace_back(bytes.substr(sizeof length, length));
    }
    return frames;
}

BakedAsset::Decoder VideoClip::PayloadDecoder() const
{
    // Takes the count by value and not the clip, so the decoder doesn't depend on the clip's
    // lifetime.
    return [count = FrameCount](std::string bytes) {
        auto frames = std::make_shared<const FrameList>(Decode(bytes));
        if (std::ssize(*frames) != count)
            throw FormatError("It has another number of frames.");
        return frames;
    };
}

void VideoClip::TakePayload(std::any decoded) { _frames = std::any_cast<decltype(_frames)>(std::move(decoded)); }

void VideoClip::Describe(TypeBuilder<VideoClip>& type)
{
    type.Define<BakedAsset>({FIELD(Width), FIELD(Height), FIELD(FrameCount), FIELD(Rate)});
}

}
