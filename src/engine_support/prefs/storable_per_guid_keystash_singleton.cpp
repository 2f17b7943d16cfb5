#include "engine_support/prefs/storable_per_guid_keystash_singleton.h"

#include "core/basis/process_services.h"
#include "core/logging/debug_logger.h"
#include "engine/base/settings_store.h"
#include "engine/describe/type_builder.h"
#include "engine_support/prefs/stored_secret.h"

#include <algorithm>

namespace Lib::Engine::Prefs
{

UserStamps UserStamps::OfCurrentUser()
{
    auto& services = Basis::ProcessServices::Instance();
    auto server = services.GetMetaServerCredentials();
    return {services.GetInstallGuid().ToString(), std::move(server.Address), server.Port};
}

void UserStamps::Describe(TypeBuilder<UserStamps>& type)
{
    type.Define({
        FIELD(InstallGuid),
        FIELD(MetaServerIp),
        FIELD(MetaServerPort),
    });
}

static JsonValue::Array LoadAll(const std::string& key)
{
    auto json = FindStoredJson(key);
    if (!json)
        return {};
    if (auto* objects = json->AsArray())
        return std::move(*objects);
    LogUnreadable(key, "no list");
    return {};
}

static auto FindIn(JsonValue::Array& objects, const UserStamps& stamps)
{
    return std::ranges::find_if(objects, [&](const JsonValue& object) {
        auto has = [&](std::string_view name, const JsonValue& value) {
            auto* member = object.Find(name);
            return member && *member == value;
        };
        return has("InstallGuid", stamps.InstallGuid) && has("MetaServerIp", stamps.MetaServerIp) &&
               has("MetaServerPort", std::int64_t{stamps.MetaServerPort});
    });
}

static void Store(const StoredPerUser& place, JsonValue::Array objects)
{
    auto text = WriteJson(std::move(objects), JsonLayout::Compact);
    SettingsStore::Instance().Set(place.Key, place.IsEncrypted ? StoredSecret::Encrypt(place.Key, text) : text);
}

std::optional<JsonValue> StoredPerUser::Find(const UserStamps& stamps) const
{
    auto objects = LoadAll(Key);
    auto found = FindIn(objects, stamps);
    return found == objects.end() ? std::nullopt : std::optional(std::move(*found));
}

void StoredPerUser::Save(const UserStamps& stamps, JsonValue object) const
{
    auto objects = LoadAll(Key);
    if (auto old = FindIn(objects, stamps); old != objects.end())
        objects.erase(old);
    objects.push_back(std::move(object));
    Store(*this, std::move(objects));

    // without its login token a crashed client would come back as somebody new
    SettingsStore::Instance().Flush();
}

void StoredPerUser::Remove(const UserStamps& stamps) const
{
    auto objects = LoadAll(Key);
    auto old = FindIn(objects, stamps);
    if (old == objects.end())
        return;
    objects.erase(old);
    Store(*this, std::move(objects));
}

void StoredPerUser::LogForeign(const std::string& typeName, const UserStamps& stamps)
{
    auto current = UserStamps::OfCurrentUser();
    Logging::DebugLogger::LogError(
        "StorablePerGuidKeystashSingleton",
        Format("Trying to save changes of {0} instance that doesn't belong to current InstallGuid and current Meta.\n"
               "Check if you store instance of {0} and are trying to save it after InstallGuid or Meta change. "
               "Problem in: \n"
               "InstallGuids {1}, current: {2}.\n"
               "MetaServerIp {3}, current: {4}.\n"
               "MetaServerPort {5}, current: {6}",
               typeName, stamps.InstallGuid, current.InstallGuid, stamps.MetaServerIp, current.MetaServerIp,
               stamps.MetaServerPort, current.MetaServerPort));
}

}
