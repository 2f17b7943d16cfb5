#pragma once

#include "engine/assets/json.h"
#include "engine/base/settings_store.h"
#include "engine/describe/forward.h"
#include "engine/describe/type_info.h"
#include "engine_support/prefs/stored_text.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

namespace Lib::Engine::Prefs
{

// Whom a stored object belongs to: an installation at a meta server.
struct UserStamps
{
    std::string InstallGuid;
    std::string MetaServerIp;
    std::uint32_t MetaServerPort = 0;

    static UserStamps OfCurrentUser();
    bool BelongToCurrentUser() const { return *this == OfCurrentUser(); }

    bool operator==(const UserStamps&) const = default;

    static void Describe(TypeBuilder<UserStamps>& type);
};

// The objects of all users: one JSON array under one key.
struct StoredPerUser
{
    std::string Key;
    bool IsEncrypted = false;

    // the first one with these stamps; none when there is none
    std::optional<JsonValue> Find(const UserStamps& stamps) const;

    // Takes the place of the one with the same stamps, at the end of the list, and is on the disk afterwards.
    void Save(const UserStamps& stamps, JsonValue object) const;

    // The disk learns of it with the next flush.
    void Remove(const UserStamps& stamps) const;

    static void LogForeign(const std::string& typeName, const UserStamps& stamps);
};

// The base of objects of which each user has one, as his login token. Main thread only.
//
//     struct TokenData : StorablePerGuidKeystashSingleton<TokenData>
//     {
//         static constexpr const char* KeystashKey = "AuthToken";
//         std::string Token;
//         ...    type.Define<UserStamps>({FIELD(Token)});
template <class T>
class StorablePerGuidKeystashSingleton : public UserStamps
{
public:
    // A class that holds secrets hides this one. What was stored in the clear before is still read.
    static constexpr bool IsEncrypted = false;

    // The object of the current user. While none is stored each call gives a new one: change it and save that one.
    static std::shared_ptr<T> Instance()
    {
        if (!_instance || !_instance->BelongToCurrentUser())
            _instance = Load();
        return _instance;
    }

    // Stores the object for the user it belongs to, a new one for the current user. From then on Instance() gives an
    // equal copy of it. That it belongs to another user is stored all the same, and logged.
    void Save()
    {
        auto current = OfCurrentUser();
        if (InstallGuid.empty())
            InstallGuid = current.InstallGuid;
        if (MetaServerIp.empty())
            MetaServerIp = current.MetaServerIp;
        if (MetaServerPort == 0)
            MetaServerPort = current.MetaServerPort;

        Stored().Save(*this, ToStoredJson(static_cast<T*>(this), *TypePointer<T>));
        if (*this == current)
            _instance = Load();
        else
            StoredPerUser::LogForeign(TypePointer<T>->Class->FullName, *this);
    }

    // forgets the current user's object
    static void Clear()
    {
        Stored().Remove(OfCurrentUser());
        _instance = nullptr;
    }

    // forgets those of all users
    static void ClearAll()
    {
        SettingsStore::Instance().Delete(T::KeystashKey);
        _instance = nullptr;
    }

private:
    static StoredPerUser Stored() { return {T::KeystashKey, T::IsEncrypted}; }

    static std::shared_ptr<T> Load()
    {
        auto object = std::make_shared<T>();
        if (auto json = Stored().Find(OfCurrentUser()))
            FromStoredJson(T::KeystashKey, *json, object.get(), *TypePointer<T>);
        return object;
    }

    static inline std::shared_ptr<T> _instance;
};

}
