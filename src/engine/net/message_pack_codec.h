#pragma once

#include "engine/describe/type_table.h"
#include "engine/net/message_pack_reader.h"
#include "engine/net/message_pack_writer.h"

namespace Lib::Engine
{

// Writes and reads values in the form of their type; the type tables tell which.
//
// - A record is an array with the fields at their `.Key`; positions without a field are nil. Readers skip
//   what they don't know, and fields that are missing at the end are zero or empty. So records can grow.
// - nil stands for a missing record, which an optional or a pointer holds. A record held by value cannot
//   be missing.
// - A record's AfterLoad step runs when its fields are read; it may refuse them by throwing.
// - std::vector<std::uint8_t> is bytes; other lists are arrays. A list that must tell nil from empty is an
//   optional list.
// - An object behind a pointer is written as its own class and read as the class that the pointer names.
// - A type whose TypeInfo has MessagePackOps has a form of its own.
void WriteValue(MessagePackWriter& writer, const void* value, const TypeInfo& type);

// Throws when the message does not fit. The value may be half read then: drop it with the message.
void ReadValue(MessagePackReader& reader, void* value, const TypeInfo& type);

template <class T>
void WriteValue(MessagePackWriter& writer, const T& value)
{
    WriteValue(writer, &value, *TypePointer<T>);
}

template <class T>
T ReadValue(MessagePackReader& reader)
{
    T value{};
    ReadValue(reader, &value, *TypePointer<T>);
    return value;
}

}
