#pragma once

// Included by the .cpp files that describe types:
//
//   void ShrineConfig::Describe(TypeBuilder<ShrineConfig>& type)
//   {
//       type.Define<Asset, IShrine>({
//           FIELD(_titleKey, .Former = "title"),
//           FIELD(Blessing),
//           PROPERTY(Worth),
//       });
//       type.Operations({OPERATION(Ring)});
//       type.AfterLoad<&ShrineConfig::LinkBlessing>();
//   }
//   void Describe(EnumBuilder<ShrineMood>& values) { values.Define({VALUE(Calm), VALUE(Angry, "angry")}); }
//
// - Name own members only, in the order that files and ports need. Define<...> names the direct bases
//   and interfaces. One that is no C++ base is a mark: it counts for "is a" and distance.
// - The macros use the parameter's name: `type`, for enumerations `values`.
// - Options of a row keep the order of struct Field.
// - Defaults are member initialisers. Describe, default constructor and destructor are public.
// - PROPERTY(Speed) calls Speed() and, if there is one, SetSpeed(value).
// - Instances of class templates are added to the table one by one.
// - FIELD brings the records and enumerations that the member holds by value, also in lists and maps, into the table.

#include "engine/describe/type_table.h"

#include <initializer_list>

// the place of a member is right in classes with non-virtual bases too
#pragma clang diagnostic ignored "-Winvalid-offsetof"

#define FIELD(member, ...)                                                                                             \
    ::Lib::Engine::Field                                                                                               \
    {                                                                                                                  \
        .Name = #member,                                                                                               \
        .Type = ::Lib::Engine::TypePointer<decltype(::Lib::Engine::Described<decltype(type)>::member)>,                \
        .AddParts = ::Lib::Engine::AddPartsOf<decltype(::Lib::Engine::Described<decltype(type)>::member)>,             \
        .Offset = offsetof(::Lib::Engine::Described<decltype(type)>, member) __VA_OPT__(, ) __VA_ARGS__                \
    }

#define PROPERTY(member, ...)                                                                                          \
    ::Lib::Engine::Field                                                                                               \
    {                                                                                                                  \
        .Name = #member,                                                                                               \
        .Type = ::Lib::Engine::TypePointer<                                                                            \
            std::remove_cvref_t<decltype(std::declval<const ::Lib::Engine::Described<decltype(type)>&>().member())>>,  \
        .Property = ::Lib::Engine::PropertyOf<::Lib::Engine::Described<decltype(type)>>(                               \
            [](const auto& object) -> decltype(auto) { return object.member(); },                                      \
            [](auto& object, const auto& value) -> decltype(object.Set##member(value)) {                               \
                return object.Set##member(value);                                                                      \
            }) __VA_OPT__(, ) __VA_ARGS__                                                                              \
    }

#define OPERATION(method) ::Lib::Engine::OperationOf<&::Lib::Engine::Described<decltype(type)>::method>(#method)

#define VALUE(member, ...)                                                                                             \
    ::Lib::Engine::EnumValue                                                                                           \
    {                                                                                                                  \
        #member,                                                                                                       \
            static_cast<std::int64_t>(::Lib::Engine::Described<decltype(values)>::member) __VA_OPT__(, ) __VA_ARGS__   \
    }

namespace Lib::Engine
{

template <class Builder>
using Described = typename std::remove_reference_t<Builder>::Type;

template <class T>
concept HasDescription = (std::is_enum_v<T> && requires(EnumBuilder<T>& values) { Describe(values); }) ||
                         (std::is_class_v<T> && requires(TypeBuilder<T>& type) { T::Describe(type); });

using AddTypes = void (*)(TypeTable& types);

template <class T>
inline constexpr AddTypes AddPartsOf = nullptr;
template <HasDescription T>
inline constexpr AddTypes AddPartsOf<T> = [](TypeTable& types) { types.Add<T>(); };
template <class T>
inline constexpr AddTypes AddPartsOf<std::vector<T>> = AddPartsOf<T>;
template <class T>
inline constexpr AddTypes AddPartsOf<std::optional<T>> = AddPartsOf<T>;
template <class T, std::size_t Count>
inline constexpr AddTypes AddPartsOf<std::array<T, Count>> = AddPartsOf<T>;
template <class K, class V>
inline constexpr AddTypes AddPartsOf<Map<K, V>> = [](TypeTable& types) {
    for (auto add : {AddPartsOf<K>, AddPartsOf<V>})
        if (add)
            add(types);
};

template <class T, class Getter, class Setter>
struct PropertyFunctions
{
    using Value = std::remove_cvref_t<std::invoke_result_t<Getter, const T&>>;

    static void Get(const void* object, void* value)
    {
        *static_cast<Value*>(value) = Getter()(*static_cast<const T*>(object));
    }

    static void Set(void* object, const void* value)
    {
        if constexpr (std::is_invocable_v<Setter, T&, const Value&>)
            Setter()(*static_cast<T*>(object), *static_cast<const Value*>(value));
    }

    static constexpr PropertyOps Ops{&Get, std::is_invocable_v<Setter, T&, const Value&> ? &Set : nullptr};
};

template <class T, class Getter, class Setter>
constexpr const PropertyOps* PropertyOf(Getter, Setter)
{
    return &PropertyFunctions<T, Getter, Setter>::Ops;
}

template <class M>
struct MethodParts;
template <class T, class R>
struct MethodParts<R (T::*)()>
{
    using Class = T;
    using Argument = void;
};
template <class T, class R, class A>
struct MethodParts<R (T::*)(A)>
{
    using Class = T;
    using Argument = std::remove_cvref_t<A>;
};
template <class T, class R>
struct MethodParts<R (T::*)() const> : MethodParts<R (T::*)()>
{};
template <class T, class R, class A>
struct MethodParts<R (T::*)(A) const> : MethodParts<R (T::*)(A)>
{};

template <auto Method>
constexpr Operation OperationOf(const char* name)
{
    using Class = typename MethodParts<decltype(Method)>::Class;
    using Argument = typename MethodParts<decltype(Method)>::Argument;
    if constexpr (std::is_void_v<Argument>)
        return {name, nullptr, [](void* object, const void*) { (void)(static_cast<Class*>(object)->*Method)(); }};
    else
        return {name, TypePointer<Argument>, [](void* object, const void* argument) {
                    auto value = *static_cast<const Argument*>(argument);
                    (void)(static_cast<Class*>(object)->*Method)(value);
                }};
}

template <class T, class Base>
BaseInfo BaseOf()
{
    if constexpr (std::is_base_of_v<Base, T>)
    {
        static_assert(
            requires(Base* base) { static_cast<T*>(base); },
            "A described base must be public, not virtual, and there only once.");
        // any address will do: the offset is the same for all objects
        constexpr std::uintptr_t place = 0x10000;
        auto* base = static_cast<Base*>(reinterpret_cast<T*>(place));
        return {TypePointer<Base>, static_cast<std::uint32_t>(reinterpret_cast<std::uintptr_t>(base) - place), false};
    }
    else
    {
        return {TypePointer<Base>, 0, true};
    }
}

// not part of the template: each described class would compile it again
void SetRows(ClassInfo& info, std::span<const Field> fields, std::span<const BaseInfo> bases);

template <class T>
class TypeBuilder
{
public:
    using Type = T;

    explicit TypeBuilder(ClassInfo& info) : _info(info) {}

    template <class... Bases>
    void Define(std::initializer_list<Field> fields)
    {
        const std::array<BaseInfo, sizeof...(Bases)> bases{BaseOf<T, Bases>()...};
        SetRows(_info, fields, bases);
    }

    void Operations(std::initializer_list<Operation> operations) { _info.Operations = operations; }

    // After all members of the object are read. May read the object itself and the class of others.
    template <auto Method>
    void AfterLoad()
    {
        _info.AfterLoad = HookOf<Method>();
    }

    // After all objects of a load have run AfterLoad: other objects can be used.
    template <auto Method>
    void Enabled()
    {
        _info.Enabled = HookOf<Method>();
    }

    // In the content step only; what it changes is stored in the build. Throws to report a mistake.
    template <auto Method>
    void Prepare()
    {
        _info.Prepare = HookOf<Method>();
    }

    // Components that are put on the node before this one, if it lacks them.
    template <class... Components>
    void Needs()
    {
        _info.Companions = {TypePointer<Components>...};
    }

    // Callbacks of a lower number run first; 0 unless set.
    void OrderNumber(int number) { _info.OrderNumber = number; }

    void OnePerNode() { _info.OnePerNode = true; }

    // A second name of a component's class, for files of nodes.
    void AlsoCalled(const char* name) { _info.OtherName = name; }

    // Replaces the C++ name where texts know the class by another one.
    void Name(std::string name) { _info.Name = std::move(name); }

    // The class is written as one text: `std::string ToText() const` and
    // `bool FromText(std::string_view)`, which leaves the object unchanged when it answers false.
    void TextForm(const char* expected = "text")
        requires requires(T& value) { value.FromText(value.ToText()); }
    {
        static constexpr auto Write = [](const void* value) { return static_cast<const T*>(value)->ToText(); };
        static constexpr auto Read = [](void* value, std::string_view text) {
            return static_cast<T*>(value)->FromText(text);
        };
        static TextOps ops{Write, Read};
        ops.Expected = expected;
        TypeData<T>.Text = &ops;
    }

private:
    template <auto Method>
    static Hook HookOf()
    {
        return {[](void* object) { (static_cast<T*>(object)->*Method)(); }};
    }

    ClassInfo& _info;
};

template <class E>
class EnumBuilder
{
public:
    using Type = E;

    explicit EnumBuilder(EnumInfo& info) : _info(info) {}

    void Define(std::initializer_list<EnumValue> values) { _info.Values = values; }

    // members can be joined: texts join them by "|"
    void DefineBits(std::initializer_list<EnumValue> values)
    {
        _info.Values = values;
        _info.IsBits = true;
    }

private:
    EnumInfo& _info;
};

}
