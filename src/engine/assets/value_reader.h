#pragma once

#include "engine/assets/content_fault.h"
#include "engine/assets/json.h"
#include "engine/describe/values.h"

#include <string>
#include <string_view>

namespace Lib::Engine
{

// Finds the objects that texts name.
class IReferenceReader
{
public:
    virtual ~IReferenceReader() = default;

    // Fills a member of kind Reference or Shared, at once or when all objects are there, and reports
    // texts that name nothing.
    virtual void Read(void* slot, const TypeInfo& type, const std::string& text, const FilePlace& place) = 0;
};

// Fills described objects from JSON. What cannot be read is reported; its member keeps what it had and
// everything else is read.
class ValueReader
{
public:
    // without references, members that name objects can only be null
    explicit ValueReader(FaultReceiver faults, IReferenceReader* references = nullptr)
        : _faults(std::move(faults)),
          _references(references)
    {}

    // False when nothing of it could be read; the value is unchanged then.
    bool Read(void* value, const TypeInfo& type, const JsonValue& json, const FilePlace& place);

    // The members of an object or record. "$type" is left to whoever made it.
    void ReadMembers(void* object, const ClassInfo& type, const JsonValue& json, const FilePlace& place);

    // One member, also inside of others: "Area.Centre".
    void ReadMember(void* object, const ClassInfo& type, std::string_view path, const JsonValue& json,
                    const FilePlace& place);

    void Report(const FilePlace& place, std::string expected, std::string found) const;

    // The record may also be written as the list of its members' values, or as one value for all of them.
    static void AllowListForm(const TypeInfo& record);

private:
    bool ReadNumber(void* value, const TypeInfo& type, const JsonValue& json);
    bool ReadEnum(void* value, const TypeInfo& type, const JsonValue& json);
    bool ReadClass(void* value, const TypeInfo& type, const JsonValue& json, const FilePlace& place);
    bool ReadListForm(void* value, const ClassInfo& type, const JsonValue& json, const FilePlace& place);
    bool ReadOptional(void* value, const TypeInfo& type, const JsonValue& json, const FilePlace& place);
    bool ReadList(void* value, const TypeInfo& type, const JsonValue& json, const FilePlace& place);
    bool ReadMap(void* value, const TypeInfo& type, const JsonValue& json, const FilePlace& place);
    bool ReadKey(void* key, const TypeInfo& type, const std::string& text, const FilePlace& place);
    bool ReadOwned(void* value, const TypeInfo& type, const JsonValue& json, const FilePlace& place);
    bool ReadReference(void* value, const TypeInfo& type, const JsonValue& json, const FilePlace& place);
    void ReadCall(void* call, const JsonValue& json, const FilePlace& place);

    bool Expect(const TypeInfo& type, const JsonValue& json, const FilePlace& place) const;

    FaultReceiver _faults;
    IReferenceReader* _references;
};

// What a value of this type looks like, for error entries: "32-bit integer".
std::string ExpectedText(const TypeInfo& type);

// The member of a record that a file names so, by its present or a former name; -1 for none. `hint` is
// where the search begins: files mostly keep the order of the members.
int FindFileMember(const ClassInfo& type, std::string_view name, std::size_t hint = 0);

}
