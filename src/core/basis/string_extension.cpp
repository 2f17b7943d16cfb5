/*
 * Each text function builds a new result and leaves the caller's text as it was. Cutting at the
 * ends and replacing work on byte positions, while snake case and chunks step through whole
 * characters with ReadCharacter, which moves the position on.
 */
#include "core/basis/string_extension.h"

#include "core/basis/hash_utils.h"
#include "engine/base/text.h"
#include "engine/device/device.h"

#include <algorithm>

namespace Lib::Basis
{

using namespace Engine;

std::string RemoveFromStart(std::string_view s, std::string_view begin)
{
    // substr throws when the start lies past the end, so a longer `begin` is cut down to the size
    // and gives an empty text.
    return std::string(s.substr(std::min(begin.size(), s.size())));
}

std::string RemoveFromEnd(std::string_view s, std::string_view end)
{
    // Without the minimum the unsigned subtraction would wrap around for a longer `end`.
    return std::string(s.substr(0, s.size() - std::min(end.size(), s.size())));
}

std::string TryRemoveFromEnd(std::string_view s, std::string_view end)
{
    return s.ends_with(end) ? RemoveFromEnd(s, end) : std::string(s);
}

bool ContainsIgnoreCase(std::string_view s, std::string_view substring)
{
    return ToLower(s).contains(ToLower(substring));
}

Guid ToGuidAsMd5Hash(std::string_view s) { return Guid::FromBytes(Md5(s)); }

std::string Replace(std::string s, std::string_view from, std::string_view to)
{
    if (from.empty())
        throw ArgumentError("There is no text to replace.", "from");
    std::string result;
    std::size_t position = 0;
    // The search goes on behind each match and never looks at inserted text: "aaa" with "aa"
    // replaced by "b" gives "ba".
    for (auto at = s.find(from); at != std::string::npos; at = s.find(from, position))
    {
        result.append(s, position, at - position).append(to);
        position = at + from.size();
    }
    // As `from` is not empty, position 0 means that nothing was found.
    return position == 0 ? s : result.append(s, position);
}

std::string PascalCaseToSnakeCase(std::string_view s)
{
    std::string result;
    for (std::size_t position = 0; position < s.size();)
    {
        char32_t character = ReadCharacter(s, position);
        char32_t lower = ToLower(character);
        // Neither a leading capital nor one after an underscore gets another: "My_Id" becomes
        // "my_id".
        if (lower != character && !result.empty() && result.back() != '_')
            result += '_';
        AppendCharacter(result, lower);
    }
    return result;
}

std::string WrapKey(std::string_view s) { return "{{" + std::string(s) + "}}"; }

std::vector<std::string> SplitIntoChunksWithMaxSize(std::string_view str, std::int32_t maxChunkSize)
{
    if (maxChunkSize < 1)
        throw OutOfRangeError("A chunk needs at least one character.", "maxChunkSize");
    std::vector<std::string> chunks;
    std::size_t position = 0;
    while (position < str.size())
    {
        // Seven characters at size 3 give pieces of 3, 3 and 1; an empty text gives none.
        auto start = position;
        for (std::int32_t count = 0; count < maxChunkSize && position < str.size(); count++)
            ReadCharacter(str, position);
        chunks.emplace_back(str.substr(start, position - start));
    }
    return chunks;
}

void CopyToClipboard(const std::string& str) { Engine::Device::WriteClipboard(str); }

}
