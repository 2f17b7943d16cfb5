#pragma once

#include "engine/describe/type_info.h"

#include <string>
#include <string_view>

// Long lists of numbers as one text: "gz:" and the base64 form of their gzipped little-endian bytes.

namespace Lib::Engine
{

bool IsPackedList(std::string_view text);

// `type` is a list of numbers. False, and the list unchanged, when the text is damaged.
bool UnpackList(void* list, const TypeInfo& type, std::string_view text);
std::string PackList(const void* list, const TypeInfo& type);

}
