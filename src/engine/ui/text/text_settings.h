#pragma once

#include "engine/assets/asset.h"
#include "engine/assets/ref.h"
#include "engine/ui/text/font.h"

#include <memory>
#include <vector>

namespace Lib::Engine
{

// What all texts share beyond the theme. Text works without: the boot screen shows some before any are installed.
class TextSettings : public Asset
{
public:
    // Asked in order for a character that a label's font lacks, before the theme's. Labels that show a text already
    // find a new one with their next text.
    std::vector<Ref<Font>> FallbackFonts;

    // none until some are installed
    static TextSettings* Installed();

    // Those before end at once.
    static void Install(std::unique_ptr<TextSettings> settings);

    static void Describe(TypeBuilder<TextSettings>& type);
};

}
