#pragma once

#include "engine/assets/json.h"
#include "engine/describe/type_info.h"

#include <optional>
#include <string>

// Described values as JSON texts in the settings store. An object that is held under a base class comes back as its
// own class.

namespace Lib::Engine::Prefs
{

std::string ToStoredText(const void* value, const TypeInfo& type);
JsonValue ToStoredJson(const void* value, const TypeInfo& type);

// What is stored under a key; none when that is nothing, or no JSON, which is logged. The text itself is left as it is.
// An encrypted one is decrypted; where that fails, it is logged and deleted.
std::optional<JsonValue> FindStoredJson(const std::string& key);

// Names what is wrong and never quotes a text: login tokens are stored here.
void LogUnreadable(const std::string& key, const std::string& what);

// False when nothing of it could be read. Members that can't be read are logged and keep their defaults.
bool FromStoredJson(const std::string& key, const JsonValue& json, void* value, const TypeInfo& type);

}
