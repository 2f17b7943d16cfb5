#pragma once

#include "engine/describe/type_info.h"

#include <limits>
#include <span>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

namespace Lib::Engine
{

// A member that is reached through functions.
struct PropertyOps
{
    void (*Get)(const void* object, void* value);
    void (*Set)(void* object, const void* value); // nullptr when it can only be read
};

class TypeTable;

// One row of a description: FIELD or PROPERTY, and options in this order.
struct Field
{
    const char* Name = "";
    const TypeInfo* Type = nullptr;
    void (*AddParts)(TypeTable& types) = nullptr; // the described types that the member holds by value, if any
    std::uint32_t Offset = 0;                     // from the object of the describing class
    const PropertyOps* Property = nullptr;

    std::int16_t Key = -1;        // position in the record's MessagePack array
    std::int16_t Order = 0;       // order key of ports
    bool Stored = true;           // false: files and copies leave it alone. Properties are never stored
    bool NonPublic = false;       // set by itself for names that begin with "_"
    bool IsWhole = false;         // this member's text stands for the whole record
    const char* Json = nullptr;   // its name in JSON, if another one
    const char* Former = nullptr; // names in older files, separated by blanks
    const char* Tooltip = nullptr;
    bool IsMain = false;   // of a component: what a node sets with `"Image": "Icons/lock"`
    bool Required = false; // a reference, or a list of them, that no file may leave empty

    // of an input port that may stay unconnected: what is used instead, which may be empty
    const char* OptionalInput = nullptr;
    // the member's role for an editor of effects: one of EffectEditorFieldTypes
    std::int8_t EffectEditorField = -1;

    const char* FileName() const { return Json ? Json : Name; }
};

// A method that events and messages call by name.
struct Operation
{
    const char* Name = "";
    const TypeInfo* Argument = nullptr; // none, or the type of its one argument
    void (*Call)(void* object, const void* argument) = nullptr;
};

struct Hook
{
    void (*Call)(void* object) = nullptr;
    explicit operator bool() const { return Call != nullptr; }
    void operator()(void* object) const { Call(object); }
};

// A class that another one derives from, or that it bears as a mark without deriving.
struct BaseInfo
{
    const TypeInfo* Type = nullptr;
    std::uint32_t Offset = 0;
    bool IsMarker = false;
};

struct Ancestor
{
    const ClassInfo* Class = nullptr;
    std::uint32_t Offset = 0;
    bool IsMarker = false;
    int Distance = 0; // steps upwards, the shortest way
};

// A field of an object, whichever of its classes describes it.
struct PlacedField
{
    const Field* Row = nullptr;
    std::uint32_t Offset = 0; // from the object
    const ClassInfo* Owner = nullptr;
    std::uint32_t OwnerOffset = 0; // of the describing class's part
};

struct ClassInfo
{
    std::string Name;     // "ShrineConfig", "Parameter<float>"
    std::string FullName; // namespace, outer classes and name, joined by "."
    const TypeInfo* Type = nullptr;
    const std::type_info* Id = nullptr;
    bool IsAbstract = false;
    bool IsPolymorphic = false;

    std::vector<Field> Fields; // own ones, as written
    std::vector<Operation> Operations;
    std::vector<BaseInfo> Bases;
    void* (*New)() = nullptr; // none: abstract, or without a default constructor
    void (*Delete)(void* object) = nullptr;
    const void* (*Complete)(const void* object, const std::type_info*& id) = nullptr; // polymorphic ones

    // steps of a load; those of bases run first
    Hook AfterLoad;
    Hook Enabled;
    Hook Prepare;

    // scene components; derived classes inherit them
    std::vector<const TypeInfo*> Companions; // put on the node before this one
    std::optional<int> OrderNumber;          // 0 unless set
    bool OnePerNode = false;
    const char* OtherName = nullptr; // a shorter one for files of nodes; not inherited

    // linked by TypeTable::Seal
    std::vector<PlacedField> Order;  // own and inherited fields, base first; properties left out
    std::vector<Ancestor> Ancestors; // nearest first, without the class itself
    const PlacedField* Whole = nullptr;

    mutable const void* Default = nullptr; // made by DefaultOf at first need, kept for good

    // derives from it or bears it as a mark; every class is itself
    bool Is(const ClassInfo& other) const { return DistanceTo(other) >= 0; }

    // steps up to an ancestor: 0 for the class itself, -1 for one that is none
    int DistanceTo(const ClassInfo& other) const;
};

// A member that names a class is written as the class's name; an empty text names none.
extern const TextOps ClassNameText;

template <>
inline constinit TypeInfo TypeData<const ClassInfo*>{
    .Kind = TypeKind::Value, .Size = sizeof(void*), .Life = &Life<const ClassInfo*>, .Text = &ClassNameText};

struct EnumValue
{
    const char* Name = "";
    std::int64_t Number = 0;
    const char* Text = nullptr; // its text in files and messages, if another one than the name
};

struct EnumInfo
{
    std::string Name;
    std::string FullName;
    const TypeInfo* Type = nullptr;
    const std::type_info* Id = nullptr;
    bool IsBits = false;
    std::vector<EnumValue> Values;

    const EnumValue* Find(std::int64_t number) const;
    const EnumValue* Find(std::string_view nameOrText) const;
};

}
