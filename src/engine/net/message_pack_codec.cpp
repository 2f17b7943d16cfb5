/*
 * Converts values to MessagePack and back by walking their TypeInfo. WriteValue and Read each
 * switch on the type's kind, and the helpers for records, lists, maps and pointers call them again
 * for what lies inside. A type with MessagePack operations of its own is handed over before the
 * switch. Reading works on a value that already exists and replaces its content, so whatever the
 * message leaves out has to be cleared explicitly.
 */
#include "engine/net/message_pack_codec.h"

#include "engine/assets/load_hooks.h"
#include "engine/base/error.h"
#include "engine/describe/raw_numbers.h"

#include <fmt/format.h>

#include <algorithm>

namespace Lib::Engine
{

namespace
{

// Deeper than any record of ours; a forged message must not exhaust the stack.
constexpr int DeepestNesting = 64;

const char* At(const void* value, std::size_t offset) { return static_cast<const char*>(value) + offset; }
char* At(void* value, std::size_t offset) { return static_cast<char*>(value) + offset; }

// A list without Resize has a fixed length and is never bytes: even one of unsigned 8-bit elements
// is written as an ordinary array. The type must have an Element, which is looked at before the
// kind.
bool IsBytes(const TypeInfo& type)
{
    const TypeInfo& element = *type.Element;
    return type.Kind == TypeKind::List && type.List->Resize && element.Kind == TypeKind::Integer && element.Size == 1 &&
           !element.IsSigned;
}

[[noreturn]] void ThrowNoForm()
{
    throw NotSupportedError("References to shared objects and values of unknown types have no form in messages.");
}

// Returns null for a key without a field, which writers turn into nil and readers into a skip.
// Order is searched from the front and need not be sorted by key.
const PlacedField* FieldAt(const ClassInfo& record, int key)
{
    const auto found = std::ranges::find(record.Order, key, [](const PlacedField& field) { return field.Row->Key; });
    return found == record.Order.end() ? nullptr : &*found;
}

// writing

void WriteInteger(MessagePackWriter& writer, const void* value, const TypeInfo& type)
{
    // Loaded as unsigned, values from 2^63 up reach the unsigned writer with their full range.
    if (type.Size == 8 && !type.IsSigned)
        return writer.WriteInteger(Load<std::uint64_t>(value));
    writer.WriteInteger(LoadInteger(value, type));
}

void WriteRecord(MessagePackWriter& writer, const void* record, const ClassInfo& type)
{
    // The array is as long as the highest key plus one, not as the number of fields. Keys 0 and 2
    // give three elements, the middle one nil.
    int count = 0;
    for (const PlacedField& field : type.Order)
        count = std::max(count, field.Row->Key + 1);

    writer.WriteArrayHeader(static_cast<std::size_t>(count));
    for (int key = 0; key < count; ++key)
    {
        if (const PlacedField* field = FieldAt(type, key))
            WriteValue(writer, At(record, field->Offset), *field->Row->Type);
        else
            writer.WriteNil();
    }
}

void WriteList(MessagePackWriter& writer, const void* list, const TypeInfo& type)
{
    std::size_t count = 0;
    const void* elements = type.List->Elements(list, count);
    if (IsBytes(type))
        return writer.WriteBytes({static_cast<const std::uint8_t*>(elements), count});

    writer.WriteArrayHeader(count);
    for (std::size_t i = 0; i < count; ++i)
        WriteValue(writer, At(elements, i * type.Element->Size), *type.Element);
}

void WriteMap(MessagePackWriter& writer, const void* map, const TypeInfo& type)
{
    // The callback gets only one untyped pointer, so the writer and the map's type travel in this
    // struct. It lives on the stack: the callback must not run after WriteMap returns.
    struct Context
    {
        MessagePackWriter& Writer;
        const TypeInfo& Type;
    } context{writer, type};
    // The count goes out before the entries, so Visit has to deliver exactly that many.
    writer.WriteMapHeader(type.Map->Count(map));
    type.Map->Visit(map, &context, [](void* data, const void* key, void* value) {
        auto& [to, entry] = *static_cast<Context*>(data);
        WriteValue(to, key, *entry.Key);
        WriteValue(to, value, *entry.Element);
    });
}

// reading

void Read(MessagePackReader& reader, void* value, const TypeInfo& type, int depth);

// Brings a living value back to its freshly constructed state, in place. It has to be alive
// before, since it is destroyed first.
void Reset(void* value, const TypeInfo& type)
{
    type.Life->Destroy(value);
    type.Life->Construct(value);
}

void ReadRecord(MessagePackReader& reader, void* record, const ClassInfo& type, int depth)
{
    // ReadOptional and ReadOwned consume nil before they get here, so this nil stands for a record
    // held by value.
    if (reader.TryReadNil())
        throw InvalidOperationError("typecode is null, struct not supported");

    const int count = static_cast<int>(reader.ReadArrayHeader());
    // Positions without a field here are skipped, be they gaps or fields of a longer record.
    for (int key = 0; key < count; ++key)
    {
        if (const PlacedField* field = FieldAt(type, key))
            Read(reader, At(record, field->Offset), *field->Row->Type, depth);
        else
            reader.Skip();
    }
    // If two elements were sent, the fields with keys 0 and 1 have been read and one with key 2 is
    // reset. Otherwise it would keep what the target held before.
    for (const PlacedField& field : type.Order)
        if (field.Row->Key >= count)
            Reset(At(record, field.Offset), *field.Row->Type);
    // This comes after the resets, so the step sees no leftovers. Records inside this one have had
    // their own step by then.
    RunOwnAfterLoad({record, &type});
}

void ReadList(MessagePackReader& reader, void* list, const TypeInfo& type, int depth)
{
    const bool isFixed = !type.List->Resize;
    // A list of fixed length cannot become empty, so nil goes on to ReadArrayHeader, which refuses
    // it.
    if (!isFixed && reader.TryReadNil())
        return type.List->Resize(list, 0);

    std::size_t count = 0;
    if (IsBytes(type))
    {
        const auto bytes = reader.ReadBytes();
        // Elements is asked only after the resize, because resizing may move the storage.
        type.List->Resize(list, bytes.size());
        std::ranges::copy(bytes, static_cast<std::uint8_t*>(type.List->Elements(list, count)));
        return;
    }

    // The header's count has been checked against the bytes left, which bounds the resize below.
    const std::size_t sent = reader.ReadArrayHeader();
    if (!isFixed)
        type.List->Resize(list, sent);
    void* elements = type.List->Elements(list, count);
    // Runs to the longer of both lengths. With three fixed elements, two sent ones are read and
    // the third is reset; of five sent, the last two are skipped so that the reader ends up behind
    // the array.
    for (std::size_t i = 0; i < std::max(sent, count); ++i)
    {
        // vectors have a fixed length, whatever was sent
        if (i >= count)
            reader.Skip();
        else if (i >= sent)
            Reset(At(elements, i * type.Element->Size), *type.Element);
        else
            Read(reader, At(elements, i * type.Element->Size), *type.Element, depth);
    }
}

void ReadMap(MessagePackReader& reader, void* map, const TypeInfo& type, int depth)
{
    // Clearing comes before the test for nil, so nil leaves an empty map.
    type.Map->Clear(map);
    if (reader.TryReadNil())
        return;
    for (std::size_t count = reader.ReadMapHeader(); count > 0; --count)
    {
        // The key is read into a temporary first, because the map needs the finished key to place
        // the entry. The value is then read directly into its slot.
        Value key(*type.Key);
        Read(reader, key.Data(), *type.Key, depth);
        void* value = type.Map->Add(map, key.Data());
        if (!value)
            throw FormatError("A map has the same key twice.");
        Read(reader, value, *type.Element, depth);
    }
}

void ReadOptional(MessagePackReader& reader, void* value, const TypeInfo& type, int depth)
{
    // An optional is handled as a list of length 0 or 1. Emptying it first drops the old element,
    // so the new one is not read over earlier content.
    type.List->Resize(value, 0);
    if (reader.TryReadNil())
        return;
    std::size_t count = 0;
    type.List->Resize(value, 1);
    Read(reader, type.List->Elements(value, count), *type.Element, depth);
}

void ReadOwned(MessagePackReader& reader, void* slot, const TypeInfo& type, int depth)
{
    type.Pointer->Set(slot, nullptr);
    if (reader.TryReadNil())
        return;
    const ClassInfo& record = *type.Element->Class;
    void* object = Create(record);
    // The object is tied to its slot before its fields are read. If ReadRecord throws, it is not
    // held by a local pointer alone.
    Point(slot, type, {object, &record});
    ReadRecord(reader, object, record, depth);
}

void Read(MessagePackReader& reader, void* value, const TypeInfo& type, int depth)
{
    // Depth is passed by value, so siblings do not add up. An optional list of numbers uses three
    // levels: optional, list, number. Level 64 is still read, level 65 throws.
    if (++depth > DeepestNesting)
        throw FormatError("A message is nested too deeply.");
    if (type.MessagePack)
        return type.MessagePack->Read(reader, value);

    std::size_t count = 0;
    switch (type.Kind)
    {
    case TypeKind::Bool:
        return Store(value, reader.ReadBool());
    case TypeKind::Integer:
    case TypeKind::Enum:
        return StoreInteger(value, type, reader.ReadInteger(type.Size, type.IsSigned));
    case TypeKind::Float:
        // ReadNumber also takes integers and doubles, so a float field may lose precision here.
        return type.Size == 4 ? Store(value, static_cast<float>(reader.ReadNumber()))
                              : Store(value, reader.ReadNumber());
    case TypeKind::String:
        // nil is accepted as an empty string, though writing never produces it for one.
        static_cast<std::string*>(value)->assign(reader.TryReadNil() ? std::string_view() : reader.ReadText());
        return;
    case TypeKind::Value:
        if (!type.Text->Read(value, reader.ReadText()))
            throw FormatError(fmt::format("Expected {} before byte {}.", type.Text->Expected, reader.Position()));
        return;
    case TypeKind::Class:
        return ReadRecord(reader, value, *type.Class, depth);
    case TypeKind::List:
        return ReadList(reader, value, type, depth);
    case TypeKind::Optional:
        return ReadOptional(reader, value, type, depth);
    case TypeKind::Wrapper:
        return Read(reader, type.List->Elements(value, count), *type.Element, depth);
    case TypeKind::Map:
        return ReadMap(reader, value, type, depth);
    case TypeKind::Owned:
    case TypeKind::Shared:
        // Each shared pointer gets a new object of its own. Two that shared one before writing no
        // longer do after reading.
        return ReadOwned(reader, value, type, depth);
    case TypeKind::Reference:
    case TypeKind::Any:
    case TypeKind::Unknown:
        ThrowNoForm();
    }
}

}

// Each kind must produce a form that Read accepts for the same kind, so change both switches
// together.
void WriteValue(MessagePackWriter& writer, const void* value, const TypeInfo& type)
{
    if (type.MessagePack)
        return type.MessagePack->Write(writer, value);

    std::size_t count = 0;
    switch (type.Kind)
    {
    case TypeKind::Bool:
        return writer.WriteBool(Load<bool>(value));
    case TypeKind::Integer:
    case TypeKind::Enum:
        return WriteInteger(writer, value, type);
    case TypeKind::Float:
        return type.Size == 4 ? writer.WriteFloat(Load<float>(value)) : writer.WriteDouble(Load<double>(value));
    case TypeKind::String:
        return writer.WriteText(*static_cast<const std::string*>(value));
    case TypeKind::Value:
        return writer.WriteText(type.Text->Write(value));
    case TypeKind::Class:
        return WriteRecord(writer, value, *type.Class);
    case TypeKind::List:
        return WriteList(writer, value, type);
    case TypeKind::Optional:
    case TypeKind::Wrapper:
    {
        const void* element = type.List->Elements(value, count);
        // An optional that holds an empty optional also comes out as a single nil, and is read
        // back as an empty outer one.
        return count == 0 ? writer.WriteNil() : WriteValue(writer, element, *type.Element);
    }
    case TypeKind::Map:
        return WriteMap(writer, value, type);
    case TypeKind::Owned:
    case TypeKind::Shared:
    {
        // A null pointer becomes nil. Otherwise the class comes from the object found, not from
        // the type that the pointer names.
        const WholeObject object = Pointed(value, type);
        if (!object.Object)
            return writer.WriteNil();
        if (!object.Class)
            ThrowNoForm();
        return WriteRecord(writer, object.Object, *object.Class);
    }
    case TypeKind::Reference:
    case TypeKind::Any:
    case TypeKind::Unknown:
        ThrowNoForm();
    }
}

void ReadValue(MessagePackReader& reader, void* value, const TypeInfo& type) { Read(reader, value, type, 0); }

}
