#pragma once

#include "engine/base/settings_store.h"
#include "engine_support/prefs/stored_text.h"

namespace Lib::Engine::Prefs
{

// The base of described objects that store themselves under `static constexpr const char* KeystashKey` of their class.
template <class T>
class StorableKeystash
{
public:
    void Save() const
    {
        SettingsStore::Instance().Set(T::KeystashKey, ToStoredText(static_cast<const T*>(this), *TypePointer<T>));
    }

    // a new object when nothing is stored
    static T Load()
    {
        T value;
        if (auto json = FindStoredJson(T::KeystashKey))
            FromStoredJson(T::KeystashKey, *json, &value, *TypePointer<T>);
        return value;
    }

    static void Clear() { SettingsStore::Instance().Delete(T::KeystashKey); }
};

}
