/*
 * Holds the one TextSettings that Installed hands out. Install replaces it and destroys the one
 * before; an empty pointer leaves none.
 */
#include "engine/ui/text/text_settings.h"

#include "engine/describe/type_builder.h"

namespace Lib::Engine
{

[[clang::no_destroy]] static constinit std::unique_ptr<TextSettings> installed;

TextSettings* TextSettings::Installed() { return installed.get(); }

void TextSettings::Install(std::unique_ptr<TextSettings> settings) { installed = std::move(settings); }

void TextSettings::Describe(TypeBuilder<TextSettings>& type) { type.Define<Asset>({FIELD(FallbackFonts)}); }

}
