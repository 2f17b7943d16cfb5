#pragma once

#include "config/ab/ab_config.h"
#include "config/ab/ab_config_context.h"
#include "config/resources/resource_id.h"
#include "engine/assets/asset.h"
#include "engine/assets/ref.h"
#include "engine/describe/type_info.h"

#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>
#include <typeinfo>

namespace Mechanic
{

// The part of AB<T> that doesn't depend on the config's class.
class ABReference
{
public:
    // names the config in the format of older authoring tools; today's files have none
    std::string guid;

    ABReference() = default;
    explicit ABReference(Lib::Engine::Asset* defaultConfig) : _defaultConfig(defaultConfig) {}

    Lib::Engine::Asset* Default() const { return _defaultConfig; }

    bool ShouldMigrate() const { return guid.find_first_not_of(" \t\r\n") != guid.npos; }
    // only those tools can look a guid up
    Lib::Engine::Asset* GetMigrationConfig() const { return nullptr; }

    // `type` is for the log
    Lib::Engine::Asset* Resolved(const Lib::Engine::TypeInfo& type) const
    {
        if (_lastFlagsVersion != ABConfigContext::Version())
            Resolve(type);
        return _config;
    }

private:
    void Resolve(const Lib::Engine::TypeInfo& type) const;

    Lib::Engine::Asset* _defaultConfig = nullptr;
    mutable Lib::Engine::Asset* _config = nullptr;
    mutable std::int32_t _lastFlagsVersion = 0;
};

// Names a config and reads as its variant for the current A/B flags:
//
//   AB<SkillsConfig> Skills;       // a member; files name the default config
//   Skills->PointsPerLevel         // of the variant in use
//
// The variant is looked up at the first read after a change of the flags. Holding one needs T only declared.
template <class T>
class AB
{
public:
    AB() = default;
    AB(T* defaultConfig) : _reference(defaultConfig) {}

    T* DefaultConfig() const { return static_cast<T*>(_reference.Default()); }

    // none without a default config
    T* Config() const { return static_cast<T*>(_reference.Resolved(*Lib::Engine::TypePointer<T>)); }

    T* operator->() const { return &**this; }

    // no config is a NullReferenceError
    T& operator*() const
    {
        if (auto* config = Config())
            return *config;
        Lib::Engine::ThrowNoObject({}, typeid(T));
    }

    explicit operator bool() const { return _reference.Default() != nullptr; }

    // of the variant in use
    Lib::Engine::Resources::ResourceId<T> Id() const { return Lib::Engine::Resources::ResourceId<T>::GetId(Config()); }

    // equal when they read as the same config now
    bool operator==(const AB& other) const { return Config() == other.Config(); }
    bool operator==(const T* config) const { return Config() == config; }
    bool operator==(std::nullptr_t) const { return !*this; }

private:
    ABReference _reference;
};

}

namespace Lib::Engine
{

// All of them look alike in memory. Files and copies know the default config.
extern const PointerOps ABReferenceOps;

template <class T>
inline constinit TypeInfo TypeData<Mechanic::AB<T>>{
    .Kind = TypeKind::Reference,
    .Size = sizeof(Mechanic::ABReference),
    .Element = TypePointer<T>,
    .Life = &Life<Mechanic::ABReference>,
    .Pointer = &ABReferenceOps,
};

}

template <class T>
struct std::hash<Mechanic::AB<T>>
{
    std::size_t operator()(const Mechanic::AB<T>& config) const noexcept
    {
        return std::hash<T*>()(config.DefaultConfig());
    }
};
