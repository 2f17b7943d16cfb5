#pragma once

#include "engine/assets/baked_asset.h"

#include <memory>
#include <string>

namespace Lib::Engine
{

class FontFace;

// A typeface in one weight. The content step makes it of a .font file and copies the system's font file into the build.
class Font : public BakedAsset
{
public:
    Font();
    ~Font() override;

    std::string File;    // in the font folder of the system that builds the content
    bool IsBold = false; // <b> changes nothing

    // Opened at the first call. None on a server, and when its payload can't be had.
    FontFace* Face();

    static void Describe(TypeBuilder<Font>& type);

private:
    Decoder PayloadDecoder() const override;
    void TakePayload(std::any decoded) override;

    // An open face stays: labels find fonts through the theme, which no load holds.
    void DropPayload() override {}

    std::unique_ptr<FontFace> _face;
};

}
