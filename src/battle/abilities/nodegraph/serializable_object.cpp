/*
 * Carries a value whose type is known only at run time through files as strings: its name, its
 * type and its text. Before saving, type and text are renewed from Value; after loading, the type
 * is found by its name and Value is built anew from the text. Texts are JSON, except that strings
 * are quoted and unquoted here. Engine errors in writing and format errors in reading are logged,
 * not passed on.
 */
#include "battle/abilities/nodegraph/serializable_object.h"

#include "battle/abilities/nodegraph/type_extension.h"
#include "core/basis/string_extension.h"
#include "engine/assets/ref.h"
#include "engine/assets/value_reader.h"
#include "engine/assets/value_writer.h"
#include "engine/base/engine_log.h"
#include "engine/base/error.h"
#include "engine/describe/type_builder.h"

#include <cstdint>

namespace Lib::NodeGraph
{

namespace
{

using Basis::Replace;
using Engine::TypeInfo;
using Engine::TypeKind;
using Engine::TypePointer;

constexpr std::string_view Quote = "\"";
constexpr std::string_view EscapedQuote = "\\\"";

// types that the type table has no class for
constexpr const TypeInfo* PlainTypes[] = {
    TypePointer<bool>,
    TypePointer<std::int8_t>,
    TypePointer<std::uint8_t>,
    TypePointer<std::int16_t>,
    TypePointer<std::uint16_t>,
    TypePointer<std::int32_t>,
    TypePointer<std::uint32_t>,
    TypePointer<std::int64_t>,
    TypePointer<std::uint64_t>,
    TypePointer<float>,
    TypePointer<double>,
    TypePointer<std::string>,
    TypePointer<Engine::Ref<Engine::Object>>,
};

// FindValueType searches by these same names. Change both together, or saved values no longer find
// their type.
std::string NameOf(const TypeInfo& type)
{
    if (type.Kind == TypeKind::Class)
        return type.Class->FullName;
    return type.Kind == TypeKind::Enum ? type.Enum->FullName : PrettyName(type);
}

const TypeInfo* FindValueType(const std::string& name)
{
    for (auto* type : PlainTypes)
        if (PrettyName(*type) == name)
            return type;
    if (auto* info = Engine::Types().Find(name))
        return info->Type;
    auto* info = Engine::Types().FindEnum(name);
    return info ? info->Type : nullptr;
}

}

// Members are initialized in the order the class declares them, whatever the order here.
// SerializedType must come before Value there, as it asks `value` for its type before the move
// takes the content away.
SerializableObject::SerializableObject(Engine::Value value, std::string name)
    : SerializedName(std::move(name)),
      SerializedType(value.HasValue() ? NameOf(*value.Type()) : ""),
      Value(std::move(value))
{}

void SerializableObject::OnBeforeSerialize(Engine::IReferenceWriter* references)
{
    // Without a value the strings stay as they are, so an object whose type was not found on
    // loading is saved with what it came with.
    if (!Value.HasValue())
        return;
    SerializedType = NameOf(*Value.Type());
    if (auto* text = Value.As<std::string>())
    {
        // The text a"b is stored as "a\"b", outer quotes included.
        SerializedValue = std::string(Quote) + Replace(*text, Quote, EscapedQuote) + std::string(Quote);
        return;
    }
    try
    {
        Engine::ValueWriter writer(Engine::Defaults::Write, references);
        SerializedValue = WriteJson(writer.Write(Value.Data(), *Value.Type()), Engine::JsonLayout::Compact);
    }
    catch (const Engine::Error&)
    {
        Engine::EngineLog::Error("Can't serialize type {0}", SerializedType);
    }
}

void SerializableObject::OnAfterDeserialize(Engine::IReferenceReader* references)
{
    if (SerializedType.empty())
        return Engine::EngineLog::Error("Can't deserialize the object from null type");
    auto* type = FindValueType(SerializedType);
    if (!type || !type->Life)
        return Engine::EngineLog::Error("Can't serialize type {0}", SerializedType);

    // Made before the text is looked at, so an empty text leaves a new value of the right type.
    Value = Engine::Value(*type);
    if (type == TypePointer<std::string>)
    {
        // Takes off the outer quotes, then unescapes: of the six characters "a\"b" the middle four
        // remain, which become a"b. A text too short for two quotes leaves the string empty.
        if (SerializedValue.size() >= 2)
            *static_cast<std::string*>(Value.Data()) =
                Replace(SerializedValue.substr(1, SerializedValue.size() - 2), EscapedQuote, Quote);
        return;
    }
    if (SerializedValue.empty())
        return;
    // Faults that the reader reports and a FormatError that is thrown both end here: first the
    // reason is logged, then the type.
    auto fail = [&](const std::string& reason) {
        Engine::EngineLog::Error("{0}", reason);
        Engine::EngineLog::Error("Can't serialize type {0}", SerializedType);
    };
    try
    {
        Engine::ValueReader reader([&](const Engine::ContentFault& fault) { fail(fault.Text()); }, references);
        reader.Read(Value.Data(), *type, Engine::ParseJson(SerializedValue), Engine::FilePlace(SerializedName));
    }
    catch (const Engine::FormatError& error)
    {
        fail(error.Message());
    }
}

void SerializableObject::Describe(Engine::TypeBuilder<SerializableObject>& type)
{
    // Value is not listed: files hold the three strings only, and the two methods above translate.
    type.Define({
        FIELD(SerializedName),
        FIELD(SerializedType),
        FIELD(SerializedValue),
    });
}

}
