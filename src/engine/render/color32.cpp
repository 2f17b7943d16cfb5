/*
 * Turns a colour's float parts into bytes.
 */
#include "engine/render/color32.h"

#include "engine/base/numbers.h"

namespace Lib::Engine
{

Color32 Color32::From(const Color& color)
{
    // The half makes truncation round: 0.5 becomes 128.
    auto part = [](float share) { return TruncTo<std::uint8_t>(share * 255 + 0.5f); };
    return {part(color.R), part(color.G), part(color.B), part(color.A)};
}

}
