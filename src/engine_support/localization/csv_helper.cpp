#include "engine_support/localization/csv_helper.h"

#include "core/basis/string_extension.h"

namespace Lib::Localization
{

// The length of the tag that begins at `start`; 0 without one.
static std::size_t TagLength(std::string_view text, std::size_t start)
{
    constexpr std::string_view inside = ". \t\n\v\f\r/#0123456789abcdefghijklmnopqrstuvwxyz=";
    if (text[start] != '<')
        return 0;
    auto end = text.find_first_not_of(inside, start + 1);
    bool isTag = end != std::string_view::npos && text[end] == '>' && end > start + 1;
    return isTag ? end + 1 - start : 0;
}

std::string CSVHelper::WrapRichTextTags(std::string_view text)
{
    std::string result;
    for (std::size_t i = 0; i < text.size();)
    {
        if (auto length = TagLength(text, i))
        {
            result.append(NO_TRANSLATE_TAG).append(text, i, length).append(NO_TRANSLATE_CLOSE_TAG);
            i += length;
        }
        else
            result += text[i++];
    }
    return result;
}

std::string CSVHelper::StripWrapTags(std::string_view text)
{
    return Basis::ReplaceMulti(std::string(text), {{NO_TRANSLATE_TAG, ""}, {NO_TRANSLATE_CLOSE_TAG, ""}});
}

}
