#pragma once

#include "engine/assets/json.h"
#include "engine/describe/values.h"

#include <limits>

namespace Lib::Engine
{

// Gives the text that names the object of a member of kind Reference or Shared.
class IReferenceWriter
{
public:
    virtual ~IReferenceWriter() = default;
    virtual std::string Write(const void* slot, const TypeInfo& type) = 0;
};

enum class Defaults
{
    LeaveOut, // files: a member with its default is not written
    Write,    // messages
};

// Writes described objects as ValueReader reads them: members of bases first, in the order described.
class ValueWriter
{
public:
    // without references, members that name objects are written as null
    explicit ValueWriter(Defaults defaults, IReferenceWriter* references = nullptr)
        : _defaults(defaults),
          _references(references)
    {}

    // Lists of so many numbers and more become one packed text.
    void PackListsFrom(std::size_t count) { _packFrom = count; }

    // `standard` is the value that the constructor of the surrounding object gives; it may be none.
    JsonValue Write(const void* value, const TypeInfo& type, const void* standard = nullptr);

    JsonValue::Object WriteMembers(const void* object, const ClassInfo& type, const void* standard);

private:
    JsonValue WriteClass(const void* value, const TypeInfo& type, const void* standard);
    JsonValue WriteList(const void* value, const TypeInfo& type, const void* standard);
    JsonValue WriteMap(const void* value, const TypeInfo& type);
    JsonValue WriteOwned(const void* value, const TypeInfo& type);

    Defaults _defaults;
    IReferenceWriter* _references;
    std::size_t _packFrom = std::numeric_limits<std::size_t>::max();
};

}
