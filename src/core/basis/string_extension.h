#pragma once

#include "engine/base/error.h"
#include "engine/base/guid.h"

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Functions over texts. Lengths and letters are those of whole characters, not of bytes.

namespace Lib::Basis
{

// The text must begin, or end, with the other one: that is not tested.
std::string RemoveFromStart(std::string_view s, std::string_view begin);
std::string RemoveFromEnd(std::string_view s, std::string_view end);

// without `end` where it ends with it, else unchanged
std::string TryRemoveFromEnd(std::string_view s, std::string_view end);

bool ContainsIgnoreCase(std::string_view s, std::string_view substring);

// The MD5 digest of the text as a GUID in the byte order of peers. Install ids are made so: it must not change.
Engine::Guid ToGuidAsMd5Hash(std::string_view s);

// Every occurrence. An empty `from` is an ArgumentError.
std::string Replace(std::string s, std::string_view from, std::string_view to);

// One replacement after the other, each on the result of the one before. `replacements` are pairs or entries of a map.
template <class Replacements = std::initializer_list<std::pair<std::string_view, std::string_view>>>
std::string ReplaceMulti(std::string s, const Replacements& replacements)
{
    for (const auto& [from, to] : replacements)
        s = Replace(std::move(s), from, to);
    return s;
}

// "PlayerClassId" becomes "player_class_id"; of a word in capitals each letter is a part
std::string PascalCaseToSnakeCase(std::string_view s);

// "{{key}}": a text with it shows the key's translation in its place
std::string WrapKey(std::string_view s);

// Pieces of `maxChunkSize` characters, the last one possibly shorter. A size below 1 is an OutOfRangeError.
std::vector<std::string> SplitIntoChunksWithMaxSize(std::string_view str, std::int32_t maxChunkSize);

// on the clipboard of the system; without a window on that of the process
void CopyToClipboard(const std::string& str);

}
