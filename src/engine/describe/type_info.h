#pragma once

// One TypeInfo per C++ type that a described member can have. Readers, writers, copying and comparing
// are ordinary functions over (void*, const TypeInfo&), compiled once for all classes.

#include <array>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <new>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace Lib::Engine
{

template <class K, class V>
class Map;

struct ClassInfo;
struct EnumInfo;
struct TypeInfo;

enum class TypeKind : std::uint8_t
{
    Unknown,   // neither built in nor added to the type table yet
    Bool,      //
    Integer,   // Size and IsSigned tell which
    Float,     // 4 or 8 bytes
    String,    // std::string
    Value,     // a small value with a text form: Guid, DateTime, ...
    Enum,      //
    Class,     // an inline record or object
    List,      // vector, array, also vectors and matrices of numbers
    Optional,  // a list of at most one element
    Map,       //
    Wrapper,   // stands for the one value inside it, as ReactiveProperty<T>
    Owned,     // std::unique_ptr<T>: an inline object of T or a class under it
    Reference, // T*, Ref<T>: a shared object
    Shared,    // std::shared_ptr<T>: either of these two
    Any,       // Value: knows its own type
};

// One run of bytes without anything inside.
constexpr bool IsPlain(TypeKind kind)
{
    return kind == TypeKind::Bool || kind == TypeKind::Integer || kind == TypeKind::Float || kind == TypeKind::Value ||
           kind == TypeKind::Enum;
}

// Makes and ends a value in memory that the caller provides.
struct LifeOps
{
    void (*Construct)(void* place);
    void (*Destroy)(void* value);
};

// For List, Optional and Wrapper. Elements lie side by side, Element->Size apart.
struct ListOps
{
    // Makes it hold so many new elements instead of the old ones; an optional keeps the one it has.
    // nullptr when the count is fixed.
    void (*Resize)(void* list, std::size_t count);
    void* (*Elements)(const void* list, std::size_t& count);
};

struct MapOps
{
    std::size_t (*Count)(const void* map);
    void (*Clear)(void* map);
    // the value of a new key, made by its default constructor; nullptr when the key exists
    void* (*Add)(void* map, const void* key);
    void (*Visit)(const void* map, void* context, void (*entry)(void* context, const void* key, void* value));
};

// For Owned, Reference and Shared. Objects come and go as pointers to Target, or to the element type
// when there is no Target.
struct PointerOps
{
    void* (*Get)(const void* slot);
    void (*Set)(void* slot, void* object);             // Owned and Shared: the slot owns it from now on
    void (*Share)(void* slot, void* object) = nullptr; // Shared only: the slot does not own it
    bool (*IsShared)(const void* slot) = nullptr;      // Shared only: true for what Share has set
    const TypeInfo* Target = nullptr;
};

// The text form of values, and of classes that bring their own.
struct TextOps
{
    std::string (*Write)(const void* value);          // none: written in its other form
    bool (*Read)(void* value, std::string_view text); // false, and the value unchanged, for a wrong text
    const char* Expected = "text";                    // what error entries say was expected
};

class MessagePackReader;
class MessagePackWriter;

// For a type that brings its own form in messages.
struct MessagePackOps
{
    void (*Write)(MessagePackWriter& writer, const void* value);
    void (*Read)(MessagePackReader& reader, void* value);
};

struct TypeInfo
{
    TypeKind Kind = TypeKind::Unknown;
    bool IsSigned = false;
    std::uint32_t Size = 0;
    const TypeInfo* Element = nullptr;
    const TypeInfo* Key = nullptr;
    const LifeOps* Life = nullptr;
    const ListOps* List = nullptr;
    const MapOps* Map = nullptr;
    const PointerOps* Pointer = nullptr;
    const TextOps* Text = nullptr;
    const MessagePackOps* MessagePack = nullptr;
    const ClassInfo* Class = nullptr;
    const EnumInfo* Enum = nullptr;
};

// The one TypeInfo of T. That of a class, enumeration or value is filled when the type is added to the
// table, so a row may point to it while T is only forward declared. Wrappers of other modules
// specialise it in their own header.
template <class T>
inline constinit TypeInfo TypeData{};

template <class T>
inline constexpr const TypeInfo* TypePointer = &TypeData<std::remove_const_t<T>>;

template <class T>
inline constexpr LifeOps Life{
    [](void* place) { ::new (place) T(); },
    [](void* value) { static_cast<T*>(value)->~T(); },
};

template <class T>
    requires std::is_arithmetic_v<T>
inline constinit TypeInfo TypeData<T>{
    .Kind = std::same_as<T, bool>    ? TypeKind::Bool
            : std::floating_point<T> ? TypeKind::Float
                                     : TypeKind::Integer,
    .IsSigned = std::is_signed_v<T>,
    .Size = sizeof(T),
    .Life = &Life<T>,
};

template <>
inline constinit TypeInfo TypeData<std::string>{
    .Kind = TypeKind::String, .Size = sizeof(std::string), .Life = &Life<std::string>};

template <class T>
inline constexpr ListOps VectorOps{
    [](void* list, std::size_t count) { *static_cast<std::vector<T>*>(list) = std::vector<T>(count); },
    [](const void* list, std::size_t& count) -> void* {
        auto& elements = *static_cast<const std::vector<T>*>(list);
        count = elements.size();
        return const_cast<T*>(elements.data());
    },
};

template <class T>
inline constinit TypeInfo TypeData<std::vector<T>>{
    .Kind = TypeKind::List,
    .Size = sizeof(std::vector<T>),
    .Element = TypePointer<T>,
    .Life = &Life<std::vector<T>>,
    .List = &VectorOps<T>,
};

// Its elements have no addresses. Sealing the table reports such a member: use std::uint8_t.
template <>
inline constinit TypeInfo TypeData<std::vector<bool>>{};

// T and Count elements of it in a row: arrays, vectors, matrices.
template <class T, std::size_t Count>
inline constexpr ListOps FixedListOps{
    nullptr,
    [](const void* list, std::size_t& count) -> void* {
        count = Count;
        return const_cast<void*>(list);
    },
};

template <class T, std::size_t Count>
inline constinit TypeInfo TypeData<std::array<T, Count>>{
    .Kind = TypeKind::List,
    .Size = sizeof(std::array<T, Count>),
    .Element = TypePointer<T>,
    .Life = &Life<std::array<T, Count>>,
    .List = &FixedListOps<T, Count>,
};

template <class T>
inline constexpr ListOps OptionalOps{
    [](void* list, std::size_t count) {
        auto& value = *static_cast<std::optional<T>*>(list);
        if (count == 0)
            value.reset();
        else if (!value)
            value.emplace();
    },
    [](const void* list, std::size_t& count) -> void* {
        auto& value = *static_cast<const std::optional<T>*>(list);
        count = value ? 1 : 0;
        return value ? const_cast<T*>(&*value) : nullptr;
    },
};

template <class T>
inline constinit TypeInfo TypeData<std::optional<T>>{
    .Kind = TypeKind::Optional,
    .Size = sizeof(std::optional<T>),
    .Element = TypePointer<T>,
    .Life = &Life<std::optional<T>>,
    .List = &OptionalOps<T>,
};

template <class K, class V>
inline constexpr MapOps OrderedMapOps{
    [](const void* map) -> std::size_t { return static_cast<const Map<K, V>*>(map)->Count(); },
    [](void* map) { static_cast<Map<K, V>*>(map)->Clear(); },
    [](void* map, const void* key) -> void* {
        auto& entries = *static_cast<Map<K, V>*>(map);
        auto& k = *static_cast<const K*>(key);
        return entries.Contains(k) ? nullptr : &entries.GetOrAdd(k);
    },
    [](const void* map, void* context, void (*entry)(void*, const void*, void*)) {
        for (auto& [key, value] : *static_cast<const Map<K, V>*>(map))
            entry(context, &key, const_cast<V*>(&value));
    },
};

template <class K, class V>
inline constinit TypeInfo TypeData<Map<K, V>>{
    .Kind = TypeKind::Map,
    .Size = sizeof(Map<K, V>),
    .Element = TypePointer<V>,
    .Key = TypePointer<K>,
    .Life = &Life<Map<K, V>>,
    .Map = &OrderedMapOps<K, V>,
};

// All plain pointers look alike in memory.
extern const PointerOps PlainPointerOps;

template <class T>
inline constinit TypeInfo TypeData<T*>{
    .Kind = TypeKind::Reference,
    .Size = sizeof(T*),
    .Element = TypePointer<T>,
    .Life = &Life<void*>,
    .Pointer = &PlainPointerOps,
};

template <class T>
inline constexpr PointerOps UniqueOps{
    .Get = [](const void* slot) -> void* { return static_cast<const std::unique_ptr<T>*>(slot)->get(); },
    .Set = [](void* slot, void* object) { static_cast<std::unique_ptr<T>*>(slot)->reset(static_cast<T*>(object)); },
};

template <class T>
inline constinit TypeInfo TypeData<std::unique_ptr<T>>{
    .Kind = TypeKind::Owned,
    .Size = sizeof(std::unique_ptr<T>),
    .Element = TypePointer<T>,
    .Life = &Life<std::unique_ptr<T>>,
    .Pointer = &UniqueOps<T>,
};

template <class T>
inline constexpr PointerOps SharedOps{
    .Get = [](const void* slot) -> void* {
        return const_cast<std::remove_const_t<T>*>(static_cast<const std::shared_ptr<T>*>(slot)->get());
    },
    .Set = [](void* slot, void* object) { static_cast<std::shared_ptr<T>*>(slot)->reset(static_cast<T*>(object)); },
    .Share =
        [](void* slot, void* object) {
            *static_cast<std::shared_ptr<T>*>(slot) =
                std::shared_ptr<T>(std::shared_ptr<void>(), static_cast<T*>(object));
        },
    .IsShared =
        [](const void* slot) {
            auto& pointer = *static_cast<const std::shared_ptr<T>*>(slot);
            return pointer && pointer.use_count() == 0;
        },
};

template <class T>
inline constinit TypeInfo TypeData<std::shared_ptr<T>>{
    .Kind = TypeKind::Shared,
    .Size = sizeof(std::shared_ptr<T>),
    .Element = TypePointer<T>,
    .Life = &Life<std::shared_ptr<T>>,
    .Pointer = &SharedOps<T>,
};

}
