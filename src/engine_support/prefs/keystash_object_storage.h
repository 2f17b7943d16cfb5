#pragma once

#include "engine/base/error.h"
#include "engine/base/settings_store.h"
#include "engine/loop/guard.h"
#include "engine_support/prefs/stored_text.h"

#include <functional>
#include <optional>
#include <string>
#include <utility>

namespace Lib::Engine::Prefs
{

template <class T>
class ObjectStorageAutoSaveScope;

// One value of a described type that the program keeps between runs under one key. Main thread only.
template <class T>
class KeystashObjectStorage
{
public:
    using DefaultValueFactory = std::function<T()>;

    // The factory gives what Load answers while nothing is stored, or nothing that can be read.
    explicit KeystashObjectStorage(
        std::string key, DefaultValueFactory defaultValueFactory = [] { return T(); })
        : _key(std::move(key)),
          _defaultValueFactory(std::move(defaultValueFactory))
    {
        if (!_defaultValueFactory)
            throw ArgumentNullError("defaultValueFactory");
    }

    bool IsEmpty() const { return !SettingsStore::Instance().Has(_key); }

    // a new object each time
    T Load() const
    {
        T value{};
        auto json = FindStoredJson(_key);
        return json && FromStoredJson(_key, *json, &value, *TypePointer<T>) ? std::move(value) : _defaultValueFactory();
    }

    // It is on the disk when this returns.
    void Save(const T& value) const
    {
        SettingsStore::Instance().Set(_key, ToStoredText(&value, *TypePointer<T>));
        SettingsStore::Instance().Flush();
    }

    // The disk learns of it with the next flush.
    void Delete() const { SettingsStore::Instance().Delete(_key); }

    ObjectStorageAutoSaveScope<T> ToAutoSaveScope() const { return ObjectStorageAutoSaveScope<T>(*this); }

private:
    std::string _key;
    DefaultValueFactory _defaultValueFactory;
};

// Loads the value, lets its owner change it and saves it at the end of the scope. An error there is logged.
template <class T>
class ObjectStorageAutoSaveScope
{
public:
    explicit ObjectStorageAutoSaveScope(KeystashObjectStorage<T> objectStorage)
        : Data(objectStorage.Load()),
          _objectStorage(std::move(objectStorage))
    {}

    ObjectStorageAutoSaveScope(ObjectStorageAutoSaveScope&& other) noexcept
        : Data(std::move(other.Data)),
          _objectStorage(std::exchange(other._objectStorage, std::nullopt))
    {}

    ~ObjectStorageAutoSaveScope()
    {
        if (_objectStorage)
            Guard(nullptr, [&] { _objectStorage->Save(Data); });
    }

    T Data;

private:
    std::optional<KeystashObjectStorage<T>> _objectStorage;
};

}
