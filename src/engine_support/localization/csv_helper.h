#pragma once

#include <string>
#include <string_view>

namespace Lib::Localization
{

// Marks that keep translators and their programs away from the tags in a text.
struct CSVHelper
{
    static constexpr std::string_view NO_TRANSLATE_TAG = "[NOTRANSLATE]";
    static constexpr std::string_view NO_TRANSLATE_CLOSE_TAG = "[/NOTRANSLATE]";

    // Puts lower-case tags, as <b> and <color=#ffcc00>, between the marks.
    static std::string WrapRichTextTags(std::string_view text);
    static std::string StripWrapTags(std::string_view text);
};

}
