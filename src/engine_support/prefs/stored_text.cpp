#include "engine_support/prefs/stored_text.h"

#include "core/logging/debug_logger.h"
#include "engine/assets/value_reader.h"
#include "engine/assets/value_writer.h"
#include "engine/base/error.h"
#include "engine/base/settings_store.h"
#include "engine_support/prefs/stored_secret.h"

namespace Lib::Engine::Prefs
{

void LogUnreadable(const std::string& key, const std::string& what)
{
    Logging::DebugLogger::LogError("Keystash", Format("What is stored as {0} cannot be read: {1}", key, what));
}

JsonValue ToStoredJson(const void* value, const TypeInfo& type)
{
    return ValueWriter(Defaults::Write).Write(value, type);
}

std::string ToStoredText(const void* value, const TypeInfo& type)
{
    return WriteJson(ToStoredJson(value, type), JsonLayout::Compact);
}

static std::string FindStoredText(const std::string& key)
{
    auto text = SettingsStore::Instance().Get(key, "");
    if (!StoredSecret::IsEncrypted(text))
        return text;
    if (auto decrypted = StoredSecret::Decrypt(key, text))
        return std::move(*decrypted);

    // nobody will ever read it again, and each later look would be logged
    LogUnreadable(key, "it cannot be decrypted");
    SettingsStore::Instance().Delete(key);
    return {};
}

std::optional<JsonValue> FindStoredJson(const std::string& key)
{
    auto text = FindStoredText(key);
    if (text.empty())
        return {};
    try
    {
        return ParseJson(text);
    }
    catch (const FormatError&)
    {
        LogUnreadable(key, "no JSON");
        return {};
    }
}

bool FromStoredJson(const std::string& key, const JsonValue& json, void* value, const TypeInfo& type)
{
    ValueReader reader([&](const ContentFault& fault) {
        LogUnreadable(key, Format("expected {0} at \"{1}\"", fault.Expected, fault.Path));
    });
    return reader.Read(value, type, json, FilePlace(key));
}

}
