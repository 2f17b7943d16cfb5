#pragma once

#include "engine/assets/baked_asset.h"

#include <memory>
#include <span>
#include <string>
#include <vector>

namespace Lib::Engine
{

// A film without sound: a row of JPEG files, each readable alone.
class VideoClip : public BakedAsset
{
public:
    int Width = 0;
    int Height = 0;
    int FrameCount = 0;
    float Rate = 15; // frames a second

    float Length() const { return float(FrameCount) / Rate; }

    // None until the payload is there. Who keeps them may read them on any thread, with ReadJpeg.
    using FrameList = std::vector<std::string>;
    const std::shared_ptr<const FrameList>& Frames() const { return _frames; }

    // the bytes of the payload
    static std::string Encode(std::span<const std::string> frames);

    static void Describe(TypeBuilder<VideoClip>& type);

private:
    Decoder PayloadDecoder() const override;
    void TakePayload(std::any decoded) override;
    void DropPayload() override { _frames.reset(); }

    std::shared_ptr<const FrameList> _frames;
};

}
