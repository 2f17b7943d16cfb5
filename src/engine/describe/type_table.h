#pragma once

#include "engine/describe/class_info.h"
#include "engine/describe/forward.h"

#include <string_view>
#include <type_traits>
#include <unordered_map>

namespace Lib::Engine
{

// All described classes and enumerations, in the order in which the modules added them.
//
// Each module has one function `void RegisterShrineTypes(TypeTable& types)` with a line
// `types.Add<ShrineConfig>();` per type, in a file that includes type_builder.h. Records and enumerations that a member
// holds by value come with its class. Seal() follows the last of them; more may be added later and sealed again. The
// descriptions themselves live as long as the process.
class TypeTable
{
public:
    TypeTable();

    template <class T>
    void Add();

    // Links the classes. Throws an InvalidOperationError with one list of all mistakes.
    void Seal();

    // by short name, or by full name, which a short name that two classes share needs
    const ClassInfo* Find(std::string_view name) const;
    const EnumInfo* FindEnum(std::string_view name) const;

    // in order of Add
    const std::vector<const ClassInfo*>& All() const { return _classes; }

private:
    void Enter(ClassInfo& info);
    void Enter(EnumInfo& info);

    std::vector<const ClassInfo*> _classes;
    std::vector<const EnumInfo*> _enums;
    std::unordered_map<std::string_view, std::vector<const ClassInfo*>> _byName;
    std::size_t _sealed = 0;
    std::size_t _sealedEnums = 0;
};

// The process's table: readers look up class names here.
TypeTable& Types();

// nullptr for a class that no table has
const ClassInfo* FindType(const std::type_info& id);

// What files and messages call the class: its short name, or the full one where that is not enough.
const std::string& NameInFiles(const ClassInfo& type);

[[noreturn]] void ThrowNotDescribed(const std::type_info& id);

template <class T>
const ClassInfo& TypeOf()
{
    if (!TypeData<T>.Class)
        ThrowNotDescribed(typeid(T));
    return *TypeData<T>.Class;
}

// the class of the whole object, however it is referred to
template <class T>
const ClassInfo& TypeOf(const T& object)
{
    if (auto* info = FindType(typeid(object)))
        return *info;
    ThrowNotDescribed(typeid(object));
}

// The parts of Add that don't depend on the type. They answer nullptr when it is described already.
ClassInfo* StartClass(TypeInfo& type, const std::type_info& id);
EnumInfo* StartEnum(TypeInfo& type, const std::type_info& id);

template <class T>
void TypeTable::Add()
{
    auto& type = TypeData<T>;
    if constexpr (std::is_enum_v<T>)
    {
        type.Size = sizeof(T);
        type.IsSigned = std::is_signed_v<std::underlying_type_t<T>>;
        type.Life = &Life<T>;
        if (auto* info = StartEnum(type, typeid(T)))
        {
            EnumBuilder<T> builder(*info);
            Describe(builder);
        }
        Enter(const_cast<EnumInfo&>(*type.Enum));
    }
    else
    {
        type.Size = sizeof(T);
        if (auto* info = StartClass(type, typeid(T)))
        {
            info->IsAbstract = std::is_abstract_v<T>;
            info->IsPolymorphic = std::is_polymorphic_v<T>;
            if constexpr (std::is_default_constructible_v<T>)
            {
                type.Life = &Life<T>;
                info->New = []() -> void* { return new T(); };
                info->Delete = [](void* object) { delete static_cast<T*>(object); };
            }
            if constexpr (std::is_polymorphic_v<T>)
                info->Complete = [](const void* object, const std::type_info*& complete) {
                    auto* value = static_cast<const T*>(object);
                    complete = &typeid(*value);
                    return dynamic_cast<const void*>(value);
                };
            TypeBuilder<T> builder(*info);
            T::Describe(builder);
        }
        Enter(const_cast<ClassInfo&>(*type.Class));
    }
}

}
