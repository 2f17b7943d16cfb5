/*
 * Opens the face from the payload's bytes when it is first asked for.
 */
#include "engine/ui/text/font.h"

#include "engine/describe/type_builder.h"
#include "engine/ui/text/font_face.h"

namespace Lib::Engine
{

Font::Font() = default;
Font::~Font() = default;

FontFace* Font::Face()
{
    if (!_face)
        BringPayload(true);
    return _face.get();
}

BakedAsset::Decoder Font::PayloadDecoder() const
{
    // The bytes pass unchanged, as the std::string that TakePayload casts to.
    return [](std::string bytes) { return bytes; };
}

void Font::TakePayload(std::any decoded)
{
    // A later payload must not replace a face that callers may hold.
    if (!_face)
        _face = std::make_unique<FontFace>(std::any_cast<std::string>(std::move(decoded)));
}

void Font::Describe(TypeBuilder<Font>& type) { type.Define<BakedAsset>({FIELD(File), FIELD(IsBold)}); }

}
