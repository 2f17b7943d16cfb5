#pragma once

#include "engine/base/settings_store.h"

#include <concepts>
#include <cstdint>
#include <string>
#include <utility>

namespace Lib::Engine::Prefs
{

// One named setting that the program keeps between runs. Every read asks the settings store, so two preferences with
// the same name share their value; every write is on the disk when it returns. Main thread only.
template <class T>
    requires(std::same_as<T, std::int32_t> || std::same_as<T, float> || std::same_as<T, bool> ||
             std::same_as<T, std::string>)
class PlayerPreference
{
public:
    // touches no store, so a preference may be a global constant
    PlayerPreference(std::string settingName, T defaultValue)
        : _settingName(std::move(settingName)),
          _defaultValue(std::move(defaultValue))
    {}

    // the default when nothing is stored
    T Value() const
    {
        auto& store = SettingsStore::Instance();
        if constexpr (std::same_as<T, bool>)
            return store.Get(_settingName, std::int32_t(_defaultValue)) != 0;
        else
            return store.Get(_settingName, _defaultValue);
    }

    operator T() const { return Value(); }

    void SetValue(T value) const
    {
        auto& store = SettingsStore::Instance();
        if constexpr (std::same_as<T, bool>)
            store.Set(_settingName, std::int32_t(value));
        else
            store.Set(_settingName, std::move(value));
        store.Flush();
    }

    // Reads give the default again. The disk learns of it with the next flush.
    void ResetSetting() const { SettingsStore::Instance().Delete(_settingName); }

private:
    std::string _settingName;
    T _defaultValue;
};

}
